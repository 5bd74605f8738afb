import { BaseModel, DataOf } from '../record/base-model';

/** A field that checkout collects for this restaurant. */
export class RestaurantCustomField extends BaseModel {
  required = false;
  validationregex: string | null = null;
  qualificationcriteria: string | null = null;
  label: string | null = null;
  id = 0;

  constructor(data?: DataOf<RestaurantCustomField>) {
    super();
    this.initialize(data);
  }
}
