/*
 * Copies the settings of a field over defaults that leave it optional: without `required` in the
 * data, it stays false.
 */
import { BaseModel, DataOf } from '../record/base-model';

/** An extra checkout field of a restaurant. */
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
