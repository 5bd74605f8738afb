/*
 * Turns the menu tables and one restaurant into the JSON that the app reads. showMenu builds the
 * categories, each with the products that the platform sells at this restaurant, and then either
 * leaves them in a flat list or has nestCategories move subcategories under their parents. Prices,
 * disabled flags and availability are read at the time of the call, so two calls can differ. The
 * modifiers response uses metadataOf too, so a change to it affects both.
 */
import type { Metadata } from '../restaurants/restaurant.ts';
import type { StoredRestaurant } from '../restaurants/restaurants.ts';
import type { Platform } from '../platform/platform.ts';
import { imagesOf } from './images.ts';
import type { MenuProduct } from './menus.ts';
import { nutritionOf } from './nutrition.ts';
import { categories } from './table/categories.ts';
import type { CategoryRow, MetadataRow } from './table/rows.ts';

interface MenuOptions {
  origin: string;
  /**
   * Applies to products, not categories: a category stays on the menu even if no product is left
   * in it. Products outside their hours stay too, with availability.now set to false.
   */
  includeDisabled: boolean;
  /** Nests subcategories in their parent category. Otherwise, their metadata names the parent. */
  nested: boolean;
}

/** Returns a restaurant's menu as the app reads it. */
export function showMenu(
  platform: Platform,
  restaurant: StoredRestaurant,
  { origin, includeDisabled, nested }: MenuOptions,
) {
  const { id, slug, name, extref } = restaurant;
  const showProduct = (product: MenuProduct) => toProduct(platform, restaurant, product);
  // Ids put the restaurant first: Beverages, number 18, is 700118 at restaurant 7001. Category
  // numbers must stay below 100, or they run into the ids of the next restaurant. toProduct()
  // computes category_id by the same formula, so change both together.
  const showCategory = (category: CategoryRow): CategoryResponse => ({
    id: id * 100 + category.number,
    name: category.name,
    slug: slugOf(category.name),
    description: category.description ?? '',
    images: category.singleUse ? [] : imagesOf('category', category.number),
    metadata: metadataOf(category.metadata, origin),
    products: platform.menus
      .productsOf(restaurant, category)
      .filter(({ disabled }) => includeDisabled || !disabled)
      .map(showProduct),
  });
  const regular = categories.filter(({ singleUse }) => !singleUse).map(showCategory);
  // Without any handoff mode, categories is null instead of an empty list. Single-use categories
  // are sent either way.
  const takesOrders = restaurant.house.handoff.length > 0;
  return {
    id,
    store_id: id,
    imagepath: `${origin}/images/`,
    restaurant: { id, slug, name, extref, utcoffset: platform.restaurants.utcOffset(restaurant) },
    categories: takesOrders ? (nested ? nestCategories(regular) : regular) : null,
    singleusecategories: categories.filter(({ singleUse }) => singleUse).map(showCategory),
  };
}

interface CategoryResponse {
  id: number;
  name: string;
  slug: string;
  description: string;
  images: ReturnType<typeof imagesOf>;
  metadata: Metadata[];
  products: ReturnType<typeof toProduct>[];
  subCategories?: CategoryResponse[];
}

/**
 * Moves each subcategory into its parent. It handles one level: a child of a subcategory would
 * appear nowhere. Top-level categories without children get an empty list.
 */
function nestCategories(all: CategoryResponse[]): CategoryResponse[] {
  // The value must be the parent's name in lower case, as 'beverages' is for Beverages. A category
  // whose value matches no name is missing from the nested menu.
  const parentOf = ({ metadata }: CategoryResponse) =>
    metadata.find(({ key }) => key === 'parent_category')?.value;
  return all
    .filter((category) => !parentOf(category))
    .map((category) => ({
      ...category,
      subCategories: all.filter((child) => parentOf(child) === category.name.toLowerCase()),
    }));
}

function toProduct(platform: Platform, restaurant: StoredRestaurant, product: MenuProduct) {
  // The restaurant's own clock, because periods and schedules are in its local time.
  const now = platform.restaurants.now(restaurant);
  const { calories, maxCalories } = product;
  // Falls back to estimates from the calories: 700 calories give 35 g of protein, 28 g of fat and
  // 77 g of carbohydrates. Unknown calories count as 0 here but are still sent as null below.
  const { protein, fat, carb } = nutritionOf(product);
  // Quantities and calories are sent as strings, cost as a number. availability.always depends on
  // the product's own times alone, while now also follows the schedules in the metadata of the
  // product or its category.
  return {
    id: product.id,
    chainproductid: product.chainproductid,
    category_id: restaurant.id * 100 + product.category.number,
    name: product.name,
    description: product.description,
    cost: product.cost,
    basecalories: calories === null ? null : `${calories}`,
    maxcalories: maxCalories === undefined ? null : `${maxCalories}`,
    minimumquantity: '1',
    maximumquantity: `${product.maximum ?? 10}`,
    maximumbasketquantity: `${product.maximumInBasket ?? 0}`,
    images: product.images,
    metadata: metadataOf(product.metadata),
    availability: {
      always: !product.times,
      now: platform.menus.isAvailable(product, restaurant, now),
      isdisabled: product.disabled ?? false,
      times: product.times ?? [],
    },
    unavailablehandoffmodes: product.notFor ?? [],
    menuitemlabels: product.labels ?? [],
    cuvel: { nutrition: { calories, protein, fat, carb } },
  };
}

/**
 * Sends values as strings: text as it is, anything else as JSON, such as the availability list of
 * Lunch. The first {origin} in a value is replaced. Without an origin it becomes empty, which
 * leaves a path such as /images/icon-bowls.svg. A row without metadata gives an empty list.
 */
export function metadataOf(row: MetadataRow = {}, origin = ''): Metadata[] {
  return Object.entries(row).map(([key, value]) => ({
    key,
    value: (typeof value === 'string' ? value : JSON.stringify(value)).replace('{origin}', origin),
  }));
}

/**
 * The order of the steps matters. 'Eggs & Omelets' becomes 'eggs-&-omelets', then 'eggs--omelets'
 * once the & is gone, and the last step joins the hyphens to 'eggs-omelets'. Letters outside a to
 * z are dropped, not converted.
 */
function slugOf(name: string): string {
  return name
    .toLowerCase()
    .replace(/\s+/g, '-')
    .replace(/[^a-z0-9_-]/g, '')
    .replace(/-+/g, '-');
}
