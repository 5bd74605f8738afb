/*
 * Tests how baskets and their lines fill in, adjust and keep the values they are built from:
 * availability on the menu, ready times, discounts, amounts and time modes. Records mostly come
 * from the shared builders, and some expectations rest on their defaults, such as the subtotal of
 * 11.5. The basket tests run with the clock set to 09:00 at the restaurant, and the clock and the
 * environment are put back after each one. Some tests build a basket or line from an existing one,
 * because calculated values must survive another pass through the constructor.
 */
import { libraryEnvironment } from '../config/environment';
import type { Category } from '../menu/category';
import type { DataOf } from '../record/base-model';
import { aBasket, aLine, aMenu, aProduct, aRestaurant } from '../testing/records';
import { clock } from '../time/clock';
import { Basket } from './basket';
import { BasketProduct } from './basket-product';
import { TimeWanted } from './time-wanted';
import { unavailableLines } from './unavailable-lines';

describe('a basket', () => {
  // A copy, because a test below writes to the shared object itself; afterEach assigns these
  // values back into it.
  const environment = { ...libraryEnvironment };

  // March 10, 2026, is a Tuesday; 09:00 at the restaurant.
  beforeEach(() => clock.set(Date.UTC(2026, 2, 10, 14, 0)));

  afterEach(() => {
    Object.assign(libraryEnvironment, environment);
    clock.reset();
  });

  it('a product next to subcategories is available', () => {
    const eggs = { name: 'Eggs', products: [aProduct()], subCategories: [{ name: 'Omelets' }] };
    const menu = aMenu({ categories: [eggs as DataOf<Category>] });

    expect(unavailableLines(aBasket({ restaurant: aRestaurant({ menu }) }))).toEqual([]);
  });

  // Without an id there is nothing to look up, so the line is not reported as unavailable.
  it('a line without a product id is available', () => {
    const basket = aBasket({ products: [aLine({ productId: null })] });

    expect(unavailableLines(basket)).toEqual([]);
  });

  // Product ids belong to one restaurant, so the chain's id has to link the line to product
  // 70021202. The first row matches by 1202; the second has no such product, the third has it
  // disabled, and the fourth doesn't offer it for pickup.
  it.each([
    { product: { chainproductid: 1202 }, isAvailable: true },
    { product: { chainproductid: 1 }, isAvailable: false },
    { product: { availability: { isdisabled: true } }, isAvailable: false },
    { product: { unavailablehandoffmodes: ['pickup' as const] }, isAvailable: false },
  ])('a line is looked up on the menu of another restaurant: $product', (row) => {
    const line = aLine({ chainproductid: 1202 });
    const products = [aProduct({ id: 70021202, ...row.product })];
    const restaurant = aRestaurant({
      id: 7002,
      menu: aMenu({ categories: [{ name: 'Eggs', products }] }),
    });
    const basket = aBasket({ products: [line], vendorid: 7002, restaurant });

    expect(unavailableLines(basket)).toEqual(row.isAvailable ? [] : [line]);
  });

  // The constructor turns empty texts into null instead of parsing them, so the getter falls back
  // to the clock.
  it('an empty ready time means now', () => {
    const basket = aBasket({ timewanted: '', readytime: '', earliestreadytime: '' });

    expect(basket.getEarliestReadyTime().format('HH:mm')).toBe('09:00');
  });

  describe('earliest ready time', () => {
    // The data comes last, so a test can replace the time mode too, as the ASAP test does.
    const earliest = (data: object) =>
      aBasket({ timemode: 'advance', earliestreadytime: '20260310 12:00', ...data });

    // Without products, 12:00 moves by an amount that depends on the lead time: to 12:16 with 10
    // minutes, but only to 12:01 with 20. A single line is enough to keep it at 12:00.
    it.each([
      { lines: 'none', lead: 10, products: [], ready: '12:16' },
      { lines: 'none', lead: 20, products: [], ready: '12:01' },
      { lines: 'one', lead: 10, products: [aLine()], ready: '12:00' },
    ])('is $ready with $lead minutes of lead time, lines: $lines', ({ lead, products, ready }) => {
      const basket = earliest({ leadtimeestimateminutes: lead, products });

      expect(basket.getEarliestReadyTime().format('HH:mm')).toBe(ready);
      // Copying a basket must not move its time again.
      expect(new Basket(basket).getEarliestReadyTime().format('HH:mm')).toBe(ready);
    });

    // The getter reads only the earliest ready time, so 12:20 must have replaced 12:00 while the
    // basket was built.
    it('is the ready time for ASAP orders', () => {
      const basket = earliest({ timemode: 'asap', readytime: '20260310 12:20' });

      expect(basket.getEarliestReadyTime().format('HH:mm')).toBe('12:20');
    });

    // Raising the lead time from 5 to the minimum of 20 minutes adds 15 minutes, so pickup moves
    // from 12:00 to 12:15.
    it('respects the minimum time for pickup, but not for delivery', () => {
      Object.assign(libraryEnvironment, { offsetOrderTime: true, orderTimeOffsetMinutes: 20 });

      const pickup = earliest({ leadtimeestimateminutes: 5 });
      const delivery = earliest({ leadtimeestimateminutes: 5, deliverymode: 'delivery' });

      expect(pickup.getEarliestReadyTime().format('HH:mm')).toBe('12:15');
      expect(pickup.leadtimeestimateminutes).toBe(20);
      expect(delivery.getEarliestReadyTime().format('HH:mm')).toBe('12:00');
    });

    // Compares the full text with its offset, because a time restored in another zone could still
    // be the same moment.
    it('is in the restaurant’s time after being restored from storage', () => {
      const stored = JSON.parse(JSON.stringify({ ...earliest({}), restaurant: null })) as object;

      const restored = new Basket({ ...stored, restaurant: aRestaurant() });

      expect(restored.getEarliestReadyTime().format()).toBe('2026-03-10T12:00:00-05:00');
    });
  });

  it('a discount is named after the coupon, otherwise after the first reward', () => {
    const appliedrewards = [{ label: '$3 off' }, { label: '$5 off' }];

    const withReward = aBasket({ appliedrewards });
    const withBoth = aBasket({
      appliedrewards,
      coupon: { couponcode: 'BRUNCH5' },
      discounts: [{ description: 'BRUNCH5', amount: 5 }],
    });

    expect(withReward.discountlabel).toBe('$3 off');
    expect(withBoth).toMatchObject({ discountlabel: 'BRUNCH5', coupondiscount: 5 });
  });

  // Suggestions count as duplicates by id, even under different names, and the first one stays.
  it('duplicate suggestions are removed', () => {
    const cross_sell = [{ id: 1, name: 'Juice' }, { id: 2 }, { id: 1, name: 'Juice again' }];

    const { crosssell } = aBasket({ cuvel: { cross_sell } });

    expect(crosssell.map(({ id, name }) => [id, name])).toEqual([
      [1, 'Juice'],
      [2, ''],
    ]);
  });

  // In the second row the total is 11.5 - 2 + 0.8 + 1.5 = 11.8. The third shows that amounts in
  // the response win over calculated ones.
  it.each([
    { response: { products: [] }, subtotal: 0, total: 0 },
    { response: { discount: 2, salestax: 0.8, tip: 1.5 }, subtotal: 11.5, total: 11.8 },
    { response: { subtotal: 11, total: 12 }, subtotal: 11, total: 12 },
  ])('amounts that are missing in $response are calculated', ({ response, ...amounts }) => {
    expect(aBasket(response)).toMatchObject(amounts);
  });

  it('the tip is rounded to cents', () => {
    expect(aBasket({ tip: 3.456 }).tip).toBe(3.46);
    expect(aBasket({ tip: 0 }).tip).toBe(0);
  });

  // A timed manualfire basket is in neither mode, because inLaterMode() accepts only advance and
  // later.
  it('a manualfire basket is ASAP without a requested time, otherwise for later', () => {
    const held = aBasket({ timemode: 'manualfire' });
    const timed = aBasket({ timemode: 'manualfire', timewanted: '20260310 12:00' });

    expect([held.inASAPMode(), timed.inASAPMode(), timed.inLaterMode()]).toEqual([
      true,
      false,
      false,
    ]);
  });
});

describe('a basket line', () => {
  it('a line without a unit price calculates it from the total', () => {
    expect(aLine({ quantity: 3, totalcost: 10 }).costperproduct).toBe(3.33);
    expect(aLine({ quantity: 1, totalcost: 10 }).costperproduct).toBe(10);
    expect(aLine({ quantity: 3, totalcost: 10, costperproduct: 3.5 }).costperproduct).toBe(3.5);
  });

  // Name and price decide what is equal: the two at price 1 become one of quantity 2, where the
  // second counts as 1 because it has no quantity. The one at price 2 stays apart.
  it('equal choices are merged for display, but not in what is sent', () => {
    const line = aLine({
      choices: [
        { optionid: 5, name: 'Cheddar', price: 1, quantity: 1 },
        { optionid: 6, name: 'Cheddar', price: 1 },
        { optionid: 7, name: 'Cheddar', price: 2 },
      ],
    });

    const shown = new BasketProduct(line).displayChoices;
    // The spread also carries the old displayChoices along, so this fails if they are kept instead
    // of computed from the choices.
    const plain = new BasketProduct({ ...line, choices: [] });

    expect(shown.map(({ name, price, quantity }) => [name, price, quantity])).toEqual([
      ['Cheddar', 1, 2],
      ['Cheddar', 2, 1],
    ]);
    expect(plain.displayChoices).toEqual([]);
    expect(line.choices.map(({ choiceid, quantity }) => [choiceid, quantity])).toEqual([
      [5, 1],
      [6, 1],
      [7, 1],
    ]);
  });

  // Each line fills only one of the two fields; the other stays null, and null must not count as a
  // match.
  it('lines are equal if their product ids match, under either field name', () => {
    const sent = new BasketProduct({ productid: 1 });

    expect(sent.equals(new BasketProduct({ productId: 1 }))).toBe(true);
    expect(new BasketProduct({ productId: 1 }).equals(new BasketProduct({ productId: 2 }))).toBe(
      false,
    );
  });
});

// Months count from 1 here, unlike in Date.UTC(). The argument is the offset in hours: 09:45 at -5
// is 14:45 UTC.
it('TimeWanted is converted to a moment in the restaurant’s time', () => {
  const wanted = new TimeWanted({ year: 2026, month: 3, day: 10, hour: 9, minute: 45 });

  expect(wanted.getDateObject(-5).toISOString()).toBe('2026-03-10T14:45:00.000Z');
});
