import { libraryEnvironment } from '../config/environment';
import { BaseModel, DataOf, unset } from '../record/base-model';
import { Restaurant } from '../restaurant/restaurant';
import { Category } from './category';
import { CategoryProduct } from './category-product';
import { allCategories } from './menu-search';
import { hasEntry } from './metadata-entry';
import { tellApart } from './slugify';

const singleUseEntries = [
  { key: 'display', value: 'hidden' },
  { key: 'category-type', value: 'single-use' },
];

/** What one restaurant sells. */
export class Menu extends BaseModel {
  id: number = unset;
  store_id: number = unset;
  /** What stands before an image's file name in its address. */
  imagepath = '';
  categories: Category[] = [];
  /** Where the menu came by itself, it has its ids, its name and its offset alone. */
  declare restaurant?: Restaurant;
  declare singleusecategories?: DataOf<Category>[];

  constructor(data?: DataOf<Menu>) {
    super();
    this.initialize(data, { restaurant: Restaurant });
    if (!data?.categories) return;
    this.categories = this.build(data.categories, data.singleusecategories ?? []);
    tellApart(allCategories(this), ({ id }) => id);
  }

  /** The one that a link names: by its id, by its number in all restaurants or by its slug. */
  getProductOfLink(name: string): CategoryProduct | undefined {
    return this.products().find(
      (product) =>
        [`${product.id}`, `${product.chainproductid}`].includes(name) || product.isAt(name),
    );
  }

  getProductById(id: number): CategoryProduct | undefined {
    return this.products().find((product) => product.id === id);
  }

  getCategoryByMeta(key: string, value: string): Category[] {
    return allCategories(this).filter((category) => hasEntry(category.metadata, key, value));
  }

  getProductsInMetaCategory(key: string, value: string): CategoryProduct[] {
    return this.getCategoryByMeta(key, value).flatMap((category) => category.products);
  }

  getCategoryByProduct(product: CategoryProduct): Category | undefined {
    return allCategories(this).find(
      ({ id, products }) =>
        id === product.category_id ||
        products.some(({ chainproductid }) => chainproductid === product.chainproductid),
    );
  }

  getCategoryByProductId(id: number): Category | undefined {
    const product = this.getProductById(id);
    return product && this.getCategoryByProduct(product);
  }

  /** The categories of the data, one for each name; the single-use ones come last and stay hidden. */
  private build(regular: DataOf<Category>[], singleUse: DataOf<Category>[]): Category[] {
    const { filterCategory } = libraryEnvironment;
    const shown = regular.filter(
      ({ metadata }) => !filterCategory || !hasEntry(metadata, 'display', filterCategory),
    );
    const hidden = singleUse.map((category) => ({
      ...category,
      metadata: [...(category.metadata ?? []), ...singleUseEntries],
    }));
    const byName = new Map<unknown, Category>();
    for (const category of [...shown, ...hidden]) {
      if (!category.name || byName.has(category.name)) continue;
      byName.set(category.name, new Category({ ...category, menu: this }));
    }
    return [...byName.values()];
  }

  private products(): CategoryProduct[] {
    return allCategories(this).flatMap((category) => category.products);
  }
}
