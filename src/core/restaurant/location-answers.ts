import { BaseModel, DataOf, unset } from '../record/base-model';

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
export class StateSummary extends BaseModel {
  /** Its code, "IL". */
  declare name: string;
  declare displayName?: string;

  constructor(data?: DataOf<StateSummary>) {
    super();
    this.initialize(data);
  }
}

/** Something that goes on at a restaurant. */
export class LocationEvent extends BaseModel {
  constructor(data?: object) {
    super();
    this.initialize(data);
  }
}
