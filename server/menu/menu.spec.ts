/*
 * Tests the menu from three sides: through HTTP requests to a server built once for the file,
 * through the platform's own objects, and through the check of the menu tables. The requests only
 * read, so the tests can share that server. Tests that need a platform to work on create their
 * own. Expected names, numbers and limits come from the real menu tables, so a change there can
 * require a change here.
 */
import { describe, expect, it } from 'vitest';
import { buildServer } from '../app.ts';
import { parseTime } from '../platform/local-time.ts';
import { Platform } from '../platform/platform.ts';
import { setUpPlatform } from '../testing/set-up-platform.ts';
import { checkMenu } from './check-menu.ts';
import { categories } from './table/categories.ts';
import { optionGroups } from './table/option-groups.ts';
import { products } from './table/products.ts';
import type { ProductRow } from './table/rows.ts';

const server = buildServer();
/**
 * Returns the parsed body without looking at the status, so an error response shows up as a failed
 * expectation about the body.
 */
const send = async (url: string) => (await server.inject(`/api/olo${url}`)).json();

// eslint-disable-next-line @typescript-eslint/no-explicit-any
type Row = any;

/**
 * Declares just the fields that these tests read. The response has many more.
 */
interface Menu {
  categories: { name: string; products: { name: string }[]; subCategories?: { name: string }[] }[];
}
/**
 * Reads top-level categories. In the flat menu these include the subcategories, so their products
 * count too, but those of single-use categories don't.
 */
const namesOf = (menu: Menu) =>
  menu.categories.flatMap(({ products }) => products.map(({ name }) => name));

describe('the menu', () => {
  it('differs by restaurant and omits disabled products', async () => {
    const marketStreet = namesOf(await send('/restaurants/7001/menu'));
    const foundryRow = namesOf(await send('/restaurants/7002/menu'));
    const everything = namesOf(await send('/restaurants/7001/menu?includedisabled=true'));

    expect(marketStreet).toContain('Smoked Trout Benedict');
    expect(foundryRow).not.toContain('Smoked Trout Benedict');
    // The parfait is on this restaurant's menu but disabled, so it appears only in the list
    // requested with includedisabled.
    expect(marketStreet).not.toContain('Yogurt Parfait');
    expect(everything).toContain('Yogurt Parfait');
  });

  it('nests subcategories only if requested', async () => {
    const beverages = async (query: string) => {
      const { categories }: Menu = await send(`/restaurants/7001/menu${query}`);
      return categories.find(({ name }) => name === 'Beverages')?.subCategories;
    };

    // The flat menu leaves the field out altogether. An empty list would mean a nested menu whose
    // category has no children.
    expect(await beverages('')).toBeUndefined();
    // The two are Cold Drinks and Hot Drinks, whose parent_category is 'beverages'. The other
    // entry in the list checks that nested-menu is found among several features.
    expect(await beverages('?cuvel=add-restaurant-to-menu,nested-menu')).toHaveLength(2);
  });

  it('includes the limits of option groups', async () => {
    const { optiongroups } = await send('/products/70011203/modifiers?restaurant_id=7001');

    // These are the limits of group 3061, with each: [1, 2] and total: [1, 4]. Limits are sent as
    // strings, and maxselects is null because the rule has no atMost.
    expect(optiongroups[0]).toMatchObject({
      mandatory: true,
      supportschoicequantities: true,
      minchoicequantity: '1',
      maxchoicequantity: '2',
      minaggregatequantity: '1',
      maxaggregatequantity: '4',
      maxselects: null,
    });
  });
});

describe('nutrition', () => {
  // Builds the product's id at restaurant 7001: 1202 becomes 70011202.
  const other = async (product: number) =>
    (await send(`/products/${70010000 + product}/modifiers`)).cuvel.other_ingredients;

  // Recomputes the calories of each listed product from its modifiers response and compares them
  // with the menu. This ties the estimates in nutrition.ts to the numbers in the tables: if a
  // default option has more calories than its product, the remainder stops at zero and the sum
  // comes out too high.
  it('of default options and other ingredients adds up to that on the menu', async () => {
    const menu = await send('/restaurants/7001/menu');
    for (const { id, name, cuvel } of menu.categories.flatMap(({ products }: Row) => products)) {
      const { optiongroups, cuvel: rest } = await send(`/products/${id}/modifiers`);
      const chosen = optiongroups.flatMap(({ options, metadata }: Row) => {
        // Mirrors defaultOptions() in nutrition.ts. In an inverted group, the options not marked
        // as default are the ones in the dish: group 3020 adds 15 + 10 + 10 = 35 calories although
        // none of its options is chosen.
        const inverted = metadata.some(({ key }: Row) => key === 'inverted');
        return options.filter(({ isdefault }: Row) => isdefault !== inverted);
      });
      // The value of substitute_option is an index into other_ingredients. The beef patty has '1',
      // so it stands in for the second ingredient. Both are in the totals below, so the replaced
      // one is subtracted once.
      const replaced = chosen.flatMap(({ metadata }: Row) =>
        metadata
          .filter(({ key }: Row) => key === 'substitute_option')
          .map(({ value }: Row) => rest.other_ingredients[value]),
      );
      const sum = (foods: Row[]) =>
        foods.reduce((total, { nutrition }) => total + nutrition.calories, 0);
      // A default option must have nutrition here, because one with hasNutrition: false has no
      // cuvel and the sum would throw. Options in nested groups aren't counted.
      const options = chosen.map((option: Row) => option.cuvel);
      const calories = sum(options) + sum(rest.other_ingredients) - sum(replaced);
      // The name is the failure message, so a mismatch tells which product is wrong. Calories can
      // be null on the menu, which counts as 0.
      expect(calories, name).toBe(cuvel.nutrition.calories ?? 0);
    }
  });

  it('includes the allergens of ingredients that are not options', async () => {
    // Matching against an array also checks its length: a product without an ingredient list gets
    // exactly one entry for the remainder.
    expect(await other(1202)).toMatchObject([{ allergen_egg: true, allergen_wheat: false }]);
    expect(await other(2001)).toMatchObject([{ allergen_wheat: true, sensitivity_gluten: true }]);
    // Three entries can only come from a product that lists its ingredients, since the remainder
    // is a single entry.
    expect(await other(1503)).toHaveLength(3);
  });
});

describe('a disabled option', () => {
  it('is returned only if requested, and cannot be ordered', async () => {
    const milks = async (query = '') => {
      const { optiongroups } = await send(`/products/70011822/modifiers${query}`);
      return optiongroups[0].options.map(({ name }: Row) => name);
    };
    expect(await milks()).not.toContain('Soy');
    expect(await milks('?includedisabled=true')).toContain('Soy');

    // Orders the latte, product 1822, with soy milk, option 50904, straight from the platform.
    // Hiding an option from the menu isn't enough: the basket has to refuse it as well.
    const { errors } = await setUpPlatform().fillBasket(7001, [1822, 50904]);
    expect(errors).toEqual([{ message: 'Latte: one of the options is no longer offered.' }]);
  });
});

describe('availability of a product', () => {
  // The rows cover the edges of each period. Both ends are inclusive: product 1103 can still be
  // ordered at 11:00 but not at 11:01, and 1501 can be ordered from 11:00 on. The restaurant is
  // 7001 unless a row names another.
  it.each([
    { product: 1103, time: 'Tue 20260310 10:59', available: true },
    { product: 1103, time: 'Tue 20260310 11:00', available: true },
    { product: 1103, time: 'Tue 20260310 11:01', available: false },
    { product: 1103, time: 'Sat 20260314 09:00', available: false },
    // Its category is available from 11:00.
    { product: 1501, time: 'Tue 20260310 10:59', available: false },
    { product: 1501, time: 'Tue 20260310 11:00', available: true },
    { product: 1105, time: 'Sun 20260315 09:00', available: true },
    { product: 1105, time: 'Sun 20260315 09:00', restaurant: 7003, available: false },
    { product: 1505, time: 'Mon 20260309 10:59', available: false },
    { product: 1505, time: 'Wed 20260311 08:00', available: true },
    { product: 1505, time: 'Fri 20260313 14:01', available: false },
    { product: 1202, time: 'Sun 20260315 06:00', available: true },
  ])('of $product on $time: $available', ({ product, time, restaurant = 7001, available }) => {
    // The weekday in the time is for the reader; slice(4) cuts it off, so 'Tue 20260310 10:59' is
    // parsed as '20260310 10:59'.
    const { menus, restaurants } = new Platform();
    const sold = menus.product(restaurant, product);
    // If the product weren't on the menu, this would be undefined, which isn't false. A row that
    // expects false therefore proves that the product is sold there but not at this time.
    expect(
      sold && menus.isAvailable(sold, restaurants.find(restaurant), parseTime(time.slice(4))),
    ).toBe(available);
  });
});

describe('an error in the menu tables', () => {
  // Makes a row for category 14, to which each case adds a single mistake.
  const row = (more: Partial<ProductRow>): ProductRow => ({
    number: 1402,
    name: 'Avocado Toast',
    description: '',
    cost: 1,
    calories: 1,
    ...more,
  });

  it.each([
    { rows: [row({ groups: [3999] })], message: 'there is no option group 3999' },
    { rows: [row({}), row({ name: 'Other' })], message: '1402 stands here twice' },
    {
      rows: [row({ metadata: { 'product-add': [{ chainproductid: 9 }] } })],
      message: 'there is no product 9 to bring along',
    },
  ])('is reported with its file and entry: $message', ({ rows, message }) => {
    // The rows replace the whole product table, so product 9 can't exist in it. The pattern
    // accepts any name between the quotes, because the row's name isn't what is tested.
    expect(() => checkMenu({ categories, products: { 14: rows }, optionGroups })).toThrow(
      new RegExp(`products.ts, 1402 ".+": ${message}`),
    );
    // The real tables must pass, or the check could satisfy the expectation above by rejecting
    // everything.
    expect(() => checkMenu({ categories, products, optionGroups })).not.toThrow();
  });
});
