/*
 * Checks how raw menu data becomes linked records: categories with slugs and parents, products
 * with limits and opening hours, and options with prices. Most tests build a whole menu or a
 * single record and then compare its fields. The availability tests share two helpers at the end
 * of their block, which turn short March 2026 times into baskets and probe both edges of a time
 * window.
 */
import { DataOf } from '../record/base-model';
import { aBasket, aMenu, aProduct } from '../testing/records';
import { CategoryProduct } from './category-product';
import { Category } from './category';
import { Option, OptionGroup } from './option-group';

describe('a menu', () => {
  it('duplicate category names are removed, and single-use categories come last and hidden', () => {
    // The second "Eggs" is dropped because its name is taken, so id 1 stays. "Bowls & Toasts"
    // comes without an id and must get a generated one of at least 100,000.
    const menu = aMenu({
      categories: [{ id: 1, name: 'Eggs' }, { id: 2, name: 'Eggs' }, { name: 'Bowls & Toasts' }],
      singleusecategories: [{ id: 4, name: 'Cutlery', metadata: [] }],
    });

    // In "Bowls & Toasts" the spaces become hyphens and the "&" goes, which leaves
    // "bowls--toasts"; the double hyphen is then reduced to one.
    expect(menu.categories.map(({ slug }) => slug)).toEqual(['eggs', 'bowls-toasts', 'cutlery']);
    expect(menu.categories.map((category) => category.hiddenCategory())).toEqual([
      false,
      false,
      true,
    ]);
    expect(menu.getCategoryByMeta('category-type', 'single-use')).toHaveLength(1);
    expect(menu.categories[0]).toMatchObject({ id: 1, menu });
    expect(menu.categories[1]!.id).toBeGreaterThanOrEqual(100_000);
  });

  it('categories and products with the same or no slug get their id in it', () => {
    // The first two names both become "eggs-large". The last two have no characters that a slug
    // keeps, so their slugs start out empty.
    const dishes = ['Eggs (large)', 'Eggs, large', 'Бекон', '煎蛋'].map((name, index) =>
      aProduct({ id: index, chainproductid: 1000 + index, name }),
    );
    const { categories } = aMenu({
      categories: [
        { id: 1, name: 'Eggs (large)', products: dishes },
        { id: 2, name: 'Eggs, large' },
        { id: 3, name: '鸡蛋' },
      ],
    });

    // Categories take their own id as suffix. For the third, the slug is empty, so "-3" loses its
    // hyphen and becomes "3".
    expect(categories.map(({ slug }) => slug)).toEqual(['eggs-large', 'eggs-large-2', '3']);
    // Products take chainproductid, not id: the second dish has id 1 but ends in 1001. That number
    // is the same at other restaurants, so the slug can be recognized there.
    expect(categories[0]!.products.map(({ slug }) => slug)).toEqual([
      'eggs-large',
      'eggs-large-1001',
      '1002',
      '1003',
    ]);
    // At a restaurant without the first product, links to the second still work.
    const elsewhere = aMenu({ categories: [{ name: 'Eggs', products: dishes.slice(1) }] });
    // The link is neither the id "1" nor the chainproductid "1001", so only the product's `isAt`
    // can accept it, although its slug here has no suffix.
    expect(elsewhere.getProductOfLink('eggs-large-1001')).toMatchObject({ slug: 'eggs-large' });
  });

  it('subcategories are linked to their parent', () => {
    const menu = aMenu({
      categories: [
        {
          name: 'Beverages',
          metadata: [{ key: 'display', value: 'hidden' }],
          subCategories: [{ name: 'Hot Drinks', products: [aProduct()] }],
        } as DataOf<Category>,
      ],
    });
    const [beverages] = menu.categories;
    const [hot] = beverages!.categories;

    expect(hot).toMatchObject({ slug: 'hot-drinks', parent_category: beverages, menu });
    // Hot Drinks has no metadata of its own; it's hidden because its parent is.
    expect(hot!.hiddenCategory()).toBe(true);
    expect(hot!.products[0]!.category).toBe(hot);
    expect(menu.getCategoryByProductId(70011202)).toBe(hot);
  });

  it('copying a category creates new products for the copy', () => {
    const [category] = aMenu().categories;

    // The spread passes on the original's product records. The copy must not take them over, or
    // their `category` would point to the copy, which the last check rules out.
    const copy = new Category({ ...category });

    expect(copy.products[0]).toMatchObject({ id: 70011202, category: copy });
    expect(category!.products[0]!.category).toBe(category);
  });
});

describe('a product', () => {
  const build = (data: DataOf<CategoryProduct>) => new CategoryProduct(aProduct(data));

  // The JSON text brings in null and numeric strings. A maximum of "0" counts as missing and
  // becomes 100, while "4" becomes the number 4.
  it('missing and non-numeric limits get defaults', () => {
    expect(
      new CategoryProduct(
        JSON.parse(
          '{"basecalories":null,"maximumquantity":"0","maximumbasketquantity":"4"}',
        ) as object,
      ),
    ).toMatchObject({
      basecalories: 0,
      nocaloriesprovided: true,
      maximumquantity: 100,
      minimumquantity: 1,
      maximumbasketquantity: 4,
    });
  });

  it('added products and exclusive texts are read from the metadata', () => {
    const product = build({
      metadata: [
        { key: 'product-add', value: '[{"chainproductid":2901,"quantity":1,"choices":[]}]' },
        { key: 'product-type', value: 'exclusive' },
        { key: 'exclusive-description', value: 'For ten' },
      ],
    });

    expect(product.productAddRules).toMatchObject([{ chainproductid: 2901, quantity: 1 }]);
    expect(product).toMatchObject({
      isExclusive: true,
      exclusiveInfo: { description: 'For ten', timeInfo: '' },
    });
  });

  it('invalid metadata is skipped and logged', () => {
    const log = vi.spyOn(console, 'error').mockReturnValue();

    const product = build({
      metadata: [
        { key: 'product-add', value: '{' },
        { key: 'availability', value: '[' },
        { key: 'availability-late', value: '{"startTime":"00:00"}' },
      ],
    });

    expect(product.productAddRules).toBeUndefined();
    // The entry `availability` can't be parsed and is skipped. The one left is
    // `availability-late`, so keys with a suffix count too, and a single object works as well as a
    // list.
    expect(product.metaAvailability).toHaveLength(1);
    expect(log).toHaveBeenCalledTimes(3);
    // An object in place of the list must not make the constructor throw.
    expect(build({ metadata: {} as never }).canAutoApply()).toBe(false);
    log.mockRestore();
  });

  // March 9, 2026, is a Monday.
  it.each([
    {
      schedule: { day: 'Mon', startTime: '11:00', endTime: '14:00' },
      from: '09 11:00',
      to: '09 14:00',
    },
    { schedule: { day: 'Monday,Tues', endTime: 'Close' }, from: '09 00:00', to: '10 23:59' },
    { schedule: { day: 'weekdays', startTime: 'Open' }, from: '09 00:00', to: '13 23:59' },
    { schedule: { day: ['weekends'], endTime: '24:00' }, from: '14 00:00', to: '15 23:59' },
    {
      schedule: { day: 'Monday', startTime: '22:00', endTime: '02:00' },
      from: '09 22:00',
      to: '10 02:00',
    },
  ])('with schedule $schedule, is available from $from to $to', ({ schedule, from, to }) => {
    const metadata = [{ key: 'availability', value: JSON.stringify(schedule) }];

    // Both ends belong to the window. For Monday 22:00 to 02:00, the four probes are Monday 21:59
    // and 22:00, then Tuesday 02:00 and 02:01.
    expect(edges(build({ metadata }), from, to)).toEqual([false, true, true, false]);
  });

  it.each([
    { days: ['Monday', '11:00', 'Friday', '14:00'], from: '09 11:00', to: '13 14:00' },
    { days: ['Monday', '22:00', 'Monday', '02:00'], from: '09 22:00', to: '10 02:00' },
    { days: ['Saturday', '22:00', 'Sunday', '02:00'], from: '14 22:00', to: '15 02:00' },
  ])('with times $days, is available from $from to $to', ({ days, from, to }) => {
    const [fromDay, start, toDay, end] = days as [string, string, string, string];
    const times = [{ from: { day: fromDay, time: start }, to: { day: toDay, time: end } }];

    // Monday to Friday is one unbroken window that includes the nights. If both days are the same
    // and the end is before the start, as with 22:00 and 02:00, the window ends on the next day.
    expect(edges(build({ availability: { times } }), from, to)).toEqual([false, true, true, false]);
  });

  it('without hours is always available, with an invalid weekday never', () => {
    // The known word is "weekdays"; "weekday" matches no day. March 10 is a Tuesday, so noon would
    // be within the hours if the word were understood.
    const metadata = [{ key: 'availability', value: '{"day":"weekday"}' }];

    expect(build({}).isAvailable(wanted('10 03:00'))).toBe(true);
    expect(build({ metadata }).isAvailable(wanted('10 12:00'))).toBe(false);
  });

  it('without its own hours, uses those of its category for this restaurant', () => {
    // The product's own list is empty, which counts as having no hours, so the category's entry
    // applies. Its value contains backslashes before the quotes, kept by `String.raw`, and must be
    // readable all the same. The numeric store ids have to match the text in `extref`.
    const menuAt = (extref: string) =>
      aMenu({
        restaurant: { extref },
        categories: [
          {
            name: 'Lunch',
            metadata: [
              {
                key: 'availability',
                value: String.raw`[{\"startTime\":\"11:00\",\"storeIds\":[101,102]}]`,
              },
            ],
            products: [aProduct({ metadata: [{ key: 'availability', value: '[]' }] })],
          },
        ],
      });
    const availableAt = (extref: string) =>
      menuAt(extref).categories[0]!.products[0]!.isAvailable(wanted('10 12:00'));

    // Restaurant 103 isn't in the list. Hours that exist only for other restaurants make the
    // product unavailable, not available at all times.
    expect([availableAt('101'), availableAt('103')]).toEqual([true, false]);
  });

  // Takes a day and time of March 2026: "09 11:00" becomes "20260309 11:00". Tests above can use
  // it because their callbacks run after the whole block is set up.
  const wanted = (time: string) => aBasket({ timewanted: `202603${time}` });

  /** Returns the availability one minute before, at both ends, and one minute after. */
  function edges(product: CategoryProduct, from: string, to: string): boolean[] {
    const [start, end] = [wanted(from), wanted(to)];
    const before = aBasket({ timewanted: start.getTimeWanted().subtract(1, 'minute') });
    const after = aBasket({ timewanted: end.getTimeWanted().add(1, 'minute') });
    return [before, start, end, after].map((basket) => product.isAvailable(basket));
  }
});

describe('an option', () => {
  it('takes its price from the first option of a hidden group', () => {
    const option = new Option({
      name: 'Warm Bowl',
      modifiers: [{ description: 'Hidden prep:', options: [{ name: 'Warm', cost: 1.5 }] }],
    });

    // The word "Hidden" in the description is enough to hide the group. The price moves instead of
    // being copied, so adding up both options still gives 1.5.
    expect(option.cost).toBe(1.5);
    expect(option.modifiers[0]!.options[0]!.cost).toBe(0);
    expect(option.modifiers[0]!.description).toBe('Hidden prep');
  });

  it('missing limits of its group mean no limit', () => {
    const group = new OptionGroup({ minselects: '1', maxaggregatequantity: null });

    // `Number` turns "1" into 1 and null into 0, but a missing field into NaN. Comparisons with
    // NaN are false, so code that reads these limits must expect both 0 and NaN.
    expect(group).toMatchObject({ minselects: 1, maxaggregatequantity: 0, maxselects: NaN });
  });
});
