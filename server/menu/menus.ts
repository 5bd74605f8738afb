import type { LocalTime } from '../platform/local-time.ts';
import { PlatformError } from '../platform/platform-error.ts';
import type { Image } from '../restaurants/restaurant.ts';
import type { Restaurants, StoredRestaurant } from '../restaurants/restaurants.ts';
import { isInPeriods, isScheduled, schedulesOf } from './availability.ts';
import { checkMenu } from './check-menu.ts';
import { imagesOf } from './images.ts';
import { categories } from './table/categories.ts';
import { optionGroups } from './table/option-groups.ts';
import { products } from './table/products.ts';
import type { CategoryRow, OptionGroupRow, OptionRow, ProductRow } from './table/rows.ts';

checkMenu({ categories, products, optionGroups });

/** A product of the brand, with its category and options. */
interface BrandProduct extends Omit<ProductRow, 'groups'> {
  category: CategoryRow;
  groups: OptionGroupRow[];
  /** All options by number, including nested and disabled ones. */
  options: Map<number, OptionRow>;
}

/** A product as one restaurant sells it. */
export interface MenuProduct extends BrandProduct {
  id: number;
  chainproductid: number;
  images: Image[];
}

/** The menu of each restaurant. Products and options are identified by brand-wide numbers. */
export class Menus {
  private readonly brand = new Map<number, BrandProduct>();

  constructor(private readonly platform: { restaurants: Restaurants }) {
    // A copy, because `sellOutOption()` changes the options.
    const groups = new Map(structuredClone(optionGroups).map((group) => [group.number, group]));
    for (const category of categories) {
      for (const row of products[category.number] ?? []) {
        this.brand.set(row.number, toBrandProduct(row, category, groups));
      }
    }
  }

  /** Returns undefined if the product isn't on the restaurant's menu or is disabled. */
  product(restaurantId: number, chainProductId: number): MenuProduct | undefined {
    const product = this.productEvenIfDisabled(restaurantId, chainProductId);
    return product?.disabled ? undefined : product;
  }

  /** Also finds disabled products, because bags and past orders still show their name and price. */
  productEvenIfDisabled(restaurantId: number, chainProductId: number): MenuProduct | undefined {
    const product = this.brand.get(chainProductId);
    return product && toMenuProduct(this.platform.restaurants.find(restaurantId), product);
  }

  nameOf(chainProductId: number): string {
    return this.brand.get(chainProductId)?.name ?? 'This product';
  }

  /** Returns whether the brand has this product with these options. */
  hasProduct(chainProductId: number, chainOptionIds: number[] = []): boolean {
    const product = this.brand.get(chainProductId);
    return product !== undefined && chainOptionIds.every((option) => product.options.has(option));
  }

  /** Finds a product by its id at one restaurant, even if it's disabled. */
  productById(productId: number): MenuProduct | undefined {
    return this.productEvenIfDisabled(Math.floor(productId / 10_000), productId % 10_000);
  }

  /** Returns whether the product and this option are available at the restaurant. */
  hasOption(restaurantId: number, chainProductId: number, chainOptionId: number): boolean {
    const option = this.product(restaurantId, chainProductId)?.options.get(chainOptionId);
    return option !== undefined && !option.disabled;
  }

  /** Returns the products of a category in menu order, including disabled ones. */
  productsOf(restaurant: StoredRestaurant, category: CategoryRow): MenuProduct[] {
    return [...this.brand.values()]
      .filter((product) => product.category === category)
      .flatMap((product) => toMenuProduct(restaurant, product) ?? []);
  }

  /** Returns whether the product can be ordered for this time on the restaurant's clock. */
  isAvailable(product: BrandProduct, { extref }: StoredRestaurant, time: LocalTime): boolean {
    const own = schedulesOf(product.metadata);
    if (own.length > 0) return isScheduled(own, extref, time);
    if (product.times) return isInPeriods(product.times, time);
    const category = schedulesOf(product.category.metadata);
    return category.length === 0 || isScheduled(category, extref, time);
  }

  /** Sets fields of a product by hand, for developers and tests. */
  change(chainProductId: number, { isdisabled, cost }: { isdisabled?: boolean; cost?: number }) {
    const product = this.brand.get(chainProductId);
    if (!product) throw new PlatformError(404, `There is no product ${chainProductId}.`);
    if (isdisabled !== undefined) product.disabled = isdisabled;
    if (cost !== undefined) product.cost = cost;
    return { chainproductid: chainProductId, isdisabled: product.disabled, cost: product.cost };
  }

  /** Disables an option of all products, for tests. */
  sellOutOption(chainOptionId: number): void {
    for (const { options } of this.brand.values()) {
      const option = options.get(chainOptionId);
      if (option) option.disabled = true;
    }
  }
}

function toBrandProduct(
  row: ProductRow,
  category: CategoryRow,
  groupsByNumber: Map<number, OptionGroupRow>,
): BrandProduct {
  const groups = (row.groups ?? []).flatMap((number) => groupsByNumber.get(number) ?? []);
  return { ...row, category, groups, options: new Map(optionsOf(groups)) };
}

function optionsOf(groups: OptionGroupRow[]): [number, OptionRow][] {
  return groups
    .flatMap(({ options }) => options)
    .flatMap((option) => [[option.number, option], ...optionsOf(option.groups ?? [])]);
}

/** Returns undefined if the product isn't on the restaurant's menu. */
function toMenuProduct(
  { id, extref }: StoredRestaurant,
  product: BrandProduct,
): MenuProduct | undefined {
  if (product.onlyAt && !product.onlyAt.includes(extref)) return undefined;
  return {
    ...product,
    id: id * 10_000 + product.number,
    chainproductid: product.number,
    cost: product.costAt?.[extref] ?? product.cost,
    images: product.picture === false ? [] : imagesOf('product', product.number),
  };
}
