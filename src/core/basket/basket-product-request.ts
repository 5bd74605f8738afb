import { BaseModel, DataOf, unset } from '../record/base-model';

/**
 * A line that is added together with a product. It has ids that are the same in all restaurants,
 * until the menu provides the restaurant's own.
 */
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
