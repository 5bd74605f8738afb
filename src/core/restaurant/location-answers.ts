import { BaseModel, DataOf, unset } from '../record/base-model';
import { CopiedRecord } from '../record/copied-record';

/** What the platform answers when a favourite location was added. */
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
  /** Its code, "IL". */
  declare name: string;
  declare displayName?: string;
}

/** Something that goes on at a restaurant. */
export class LocationEvent extends CopiedRecord {}
