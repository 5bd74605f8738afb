/*
 * Builds the category tree of one restaurant and answers lookups by link, id, product or metadata.
 * The constructor copies the data first, then turns raw categories into records that point back to
 * this menu, and makes slugs unique last, when all levels exist. Lookups flatten the tree on each
 * call, parents before subcategories, and those for a single record return the first match in that
 * order.
 */
import { libraryEnvironment } from '../config/environment';
import { BaseModel, DataOf, unset } from '../record/base-model';
import { Restaurant } from '../restaurant/restaurant';
import { Category } from './category';
import { CategoryProduct } from './category-product';
import { allCategories } from './menu-search';
import { hasEntry } from './metadata-entry';
import { ensureUniqueSlugs } from './slugify';

const singleUseEntries = [
  { key: 'display', value: 'hidden' },
  { key: 'category-type', value: 'single-use' },
];

/** The menu of one restaurant. */
export class Menu extends BaseModel {
  id: number = unset;
  store_id: number = unset;
  /** The base URL of the menu's images. */
  imagepath = '';
  categories: Category[] = [];
  /** If the menu was loaded without its restaurant, this only has ids, name and UTC offset. */
  declare restaurant?: Restaurant;
  declare singleusecategories?: DataOf<Category>[];

  constructor(data?: DataOf<Menu>) {
    super();
    this.initialize(data, { restaurant: Restaurant });
    if (!data?.categories) return;
    this.categories = this.build(data.categories, data.singleusecategories ?? []);
    // Slugs are unique across all levels. The first "eggs-large" keeps its slug, and a later one
    // with id 2 becomes "eggs-large-2".
    ensureUniqueSlugs(allCategories(this), ({ id }) => id);
  }

  /** Finds the product for a link that contains its id, its id in all restaurants or its slug. */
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

  /**
   * Either condition is enough, so an earlier category with the same chainproductid wins over a
   * later one whose id is the product's category_id.
   */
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

  /**
   * Creates the categories and skips duplicate names. Single-use categories come last and are
   * hidden.
   */
  private build(regular: DataOf<Category>[], singleUse: DataOf<Category>[]): Category[] {
    const { filterCategory } = libraryEnvironment;
    const shown = regular.filter(
      ({ metadata }) => !filterCategory || !hasEntry(metadata, 'display', filterCategory),
    );
    // Works on copies, so the caller's data keeps its metadata. The second added entry lets
    // `getCategoryByMeta` find these categories.
    const hidden = singleUse.map((category) => ({
      ...category,
      metadata: [...(category.metadata ?? []), ...singleUseEntries],
    }));
    // The first category of a name stays, in insertion order. Regular ones come first, so a
    // single-use category with a taken name is dropped, as are categories without a name.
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
