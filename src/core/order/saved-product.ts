/*
 * Builds a saved product as a tree of records: each constructor passes its nested objects to the
 * next class, down through choices within choices. Defaults are set before the data is copied, so
 * an omitted field keeps them.
 */
import { BaseModel, DataOf, unset } from '../record/base-model';

/** A product that the user saved with their choices. */
export class SavedProduct extends BaseModel {
  name = '';
  datecreated: string = unset;
  id: number = unset;
  product: SavedProductItem = unset;

  constructor(data: DataOf<SavedProduct>) {
    super();
    this.initialize(data, { product: SavedProductItem });
  }
}

export class SavedProductItem extends BaseModel {
  name = '';
  chainproductid: number = unset;
  recipient: string | null = null;
  specialinstructions: string | null = null;
  /**
   * An omitted quantity stays 1, but an explicit null replaces it, since only lists and strings
   * keep their default on null.
   */
  quantity = 1;
  choices: SavedProductChoice[] | null = null;

  constructor(data: DataOf<SavedProductItem>) {
    super();
    this.initialize(data, { choices: SavedProductChoice });
  }
}

export class SavedProductChoice extends BaseModel {
  name = '';
  chainchoiceid: number = unset;
  choices: SavedProductChoice[] | null = null;

  constructor(data: DataOf<SavedProductChoice>) {
    super();
    // The class names itself here, so one level of choices builds the next until a level has none.
    this.initialize(data, { choices: SavedProductChoice });
  }
}
