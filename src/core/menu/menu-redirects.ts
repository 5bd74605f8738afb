import { BaseModel } from '../record/base-model';

/** The category to open once a restaurant is chosen. */
export class CategoryRedirect extends BaseModel {
  category_slug: string | null = null;

  constructor(data?: Partial<CategoryRedirect>) {
    super();
    this.initialize(data);
  }
}

/** The product to open once a restaurant is chosen. */
export class ProductRedirect extends BaseModel {
  category_slug: string | null = null;
  product_slug: string | null = null;

  constructor(data?: Partial<ProductRedirect>) {
    super();
    this.initialize(data);
  }
}
