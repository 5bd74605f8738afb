import { BaseModel, DataOf, unset } from '../record/base-model';

/** A line to add along with a product, named by brand-wide ids until the menu gives its own. */
export class BasketProductRequest extends BaseModel {
  chainproductid: number = unset;
  productid: number | null = null;
  quantity: number = unset;
  choices: BasketProductRequestChoice[] = [];

  constructor(data: DataOf<BasketProductRequest>) {
    super();
    this.initialize(data, { choices: BasketProductRequestChoice });
  }
}

export class BasketProductRequestChoice extends BaseModel {
  choiceid: number | null = null;
  chainchoiceid: number = unset;
  quantity: number = unset;

  constructor(data?: DataOf<BasketProductRequestChoice>) {
    super();
    this.initialize(data);
  }
}
