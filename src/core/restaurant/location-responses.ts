import { BaseModel, DataOf, unset } from '../record/base-model';
import { CopiedRecord } from '../record/copied-record';

/** The response to adding a favorite restaurant. */
export class FavoriteLocationEntry extends BaseModel {
  id: number = unset;
  name: string = unset;

  constructor(data?: DataOf<FavoriteLocationEntry>) {
    super();
    this.initialize(data);
  }
}

/** A state that has restaurants. */
export class StateSummary extends CopiedRecord {
  /** The state's code, such as "IL". */
  declare name: string;
  declare displayName?: string;
}

/** An event at a restaurant. */
export class LocationEvent extends CopiedRecord {}
