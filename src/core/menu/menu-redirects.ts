import { BaseModel } from '../record/base-model';

/** The category to open after the guest chooses a restaurant. */
export class CategoryRedirect extends BaseModel {
  category_slug: string | null = null;

  constructor(data?: Partial<CategoryRedirect>) {
    super();
    this.initialize(data);
  }
}

/** The product to open after the guest chooses a restaurant. */
export class ProductRedirect extends BaseModel {
  category_slug: string | null = null;
  product_slug: string | null = null;

  constructor(data?: Partial<ProductRedirect>) {
    super();
    this.initialize(data);
  }
}
