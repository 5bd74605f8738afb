import { describe, expect, it } from 'vitest';
import { setUpPlatform, type LineShorthand } from '../testing/set-up-platform.ts';

const marketStreet = 7001;
const foundryRow = 7002;
const orchardGate = 7003;
const lanternHill = 7004;
const statehouseRoad = 7006;
const oldMill = 7008;

const omelet: LineShorthand = [1202];
const coldBrew: LineShorthand = [1812];
const twoEggs: LineShorthand = [1201, 50011, 50101];

const tailorStreet = {
  id: 0,
  building: 'Apt 5',
  streetaddress: '12 Tailor St',
  city: 'Quillhaven',
  zipcode: '60991',
  phonenumber: '',
  specialinstructions: 'Ring twice',
};

describe('the bill', () => {
  it.each([
    // Subtotal, tax (8%), fee and total.
    { lines: [], amounts: [undefined, undefined, 0, undefined] },
    { lines: [omelet], amounts: [11.5, 0.92, 0.5, 12.92] },
    { lines: [[1202, 50304] as LineShorthand, coldBrew], amounts: [16.75, 1.34, 0.5, 18.59] },
    { lines: [[1201, 50020, 50105] as LineShorthand], amounts: [9.45, 0.76, 0.5, 10.71] },
  ])('$amounts', async ({ lines, amounts }) => {
    const { basket } = await setUpPlatform().fillBasket(marketStreet, ...lines);
    const fees = basket.fees.reduce((sum, { amount }) => sum + amount, 0);
    expect([basket.subtotal, basket.salestax, fees, basket.total]).toEqual(amounts);
  });

  it('taxes the discounted subtotal, but not delivery and tip', async () => {
    const { send } = await setUpPlatform().fillBasket(marketStreet, omelet, omelet);

    await send('PUT', '/coupon', { couponcode: 'BRUNCH5' });
    await send('PUT', '/dispatchaddress', tailorStreet);
    const { body: basket } = await send('PUT', '/tip', { amount: 3.456 });

    expect(basket).toMatchObject({
      ...{ subtotal: 23, discount: 5, salestax: 1.44, customerhandoffcharge: 3.99, tip: 3.46 },
      total: 27.39,
    });
  });

  it('has no tax before the validation at some restaurants', async () => {
    const { send, basket } = await setUpPlatform('2026-03-10T23:00:00Z').fillBasket(
      statehouseRoad,
      omelet,
    );
    expect([basket.salestax, basket.total]).toEqual([undefined, 12]);
    expect((await send('POST', '/validate')).body).toMatchObject({ salestax: 0.92, total: 12.92 });
  });

  it('removes a coupon when its conditions are no longer met', async () => {
    const { send, basket } = await setUpPlatform().fillBasket(marketStreet, omelet, omelet);
    await send('PUT', '/coupon', { couponcode: 'BRUNCH5' });

    const { body } = await send('DELETE', `/products/${basket.products[0]?.id}`);

    expect(body).toMatchObject({ coupon: null, discount: 0, total: 12.92 });
  });
});

describe('a line', () => {
  it.each([
    { what: 'without its required choices', line: [1201], message: 'Two Egg Breakfast: ' },
    { what: 'with two options where one is allowed', line: [1201, 50011, 50012, 50101] },
    { what: 'without a required nested option', line: [1201, 50011, 50106] },
    { what: 'with too few options', line: [1304, 50601] },
    { what: 'with an option of another product', line: [1202, 50101] },
    { what: 'outside its hours', line: [1501, 50101], message: 'Turkey Club is not available' },
    { what: 'of a disabled product', line: [1405], message: 'Yogurt Parfait is not on the menu' },
    { what: 'of an unknown product', line: [9999] },
  ])('$what is rejected, and valid ones are added', async ({ line, message = '' }) => {
    const wish = line as LineShorthand;
    const { basket, errors } = await setUpPlatform().fillBasket(marketStreet, wish, coldBrew);
    expect(basket.products.map(({ name }) => name)).toEqual(['Cold Brew']);
    expect(errors).toEqual([{ message: expect.stringContaining(message) }]);
  });

  it.each([
    { quantities: [2, 2, 2], fits: false },
    { quantities: [2, 2], fits: true },
    { quantities: [3, 1], fits: false },
    { quantities: [1], fits: true },
  ])('has limits for the quantities of its options: $quantities', async ({ quantities, fits }) => {
    const { send } = await setUpPlatform().fillBasket(marketStreet);
    const choices = quantities.map((quantity, index) => ({
      choiceid: 700150611 + index,
      quantity,
    }));
    const products = [{ productid: 70011203, quantity: 1, choices }];
    const { body } = await send('POST', '/products/batch', { products });
    expect(body.basket.products).toHaveLength(fits ? 1 : 0);
  });

  it('can be changed by its own id and keeps the order of its choices', async () => {
    const { send, basket } = await setUpPlatform().fillBasket(marketStreet, twoEggs);
    const [line] = basket.products;

    const choices = [{ choiceid: 700150102 }, { choiceid: 700150017, quantity: null }];
    const products = [{ productid: line?.id, productId: 70011201, quantity: 2, choices }];
    const { body } = await send('PUT', '/products/batch', { products });

    expect(body.errors).toBeUndefined();
    expect(body.basket.products).toMatchObject([
      {
        id: line?.id,
        quantity: 2,
        costperproduct: 12.45,
        choices: [{ name: 'Fruit Cup' }, { name: 'Scrambled' }],
      },
    ]);
  });

  it('is rejected when the bag exceeds the maximum of a product', async () => {
    const steak: LineShorthand = [1206, 50011, 50961];
    const { errors } = await setUpPlatform().fillBasket(marketStreet, steak, steak, steak);
    expect(errors).toHaveLength(1);
  });
});

describe('the earliest order time', () => {
  it.each([
    { at: 'Market Street, open', now: '2026-03-10T14:00:00Z', time: '20260310 09:12' },
    {
      at: 'Market Street, some seconds later',
      now: '2026-03-10T14:00:05Z',
      time: '20260310 09:13',
    },
    { at: 'Market Street, at night', now: '2026-03-10T08:00:00Z', time: '20260310 07:15' },
    { at: 'Market Street, in the evening', now: '2026-03-10T23:00:00Z', time: '20260311 07:15' },
    { at: 'Orchard Gate', id: orchardGate, now: '2026-03-10T14:00:00Z', time: '20260310 10:30' },
    { at: 'Lantern Hill', id: lanternHill, now: '2026-03-10T14:00:00Z', time: '20260311 08:15' },
    // On Eastern time, and open past midnight.
    { at: 'Statehouse', id: statehouseRoad, now: '2026-03-11T04:30:00Z', time: '20260311 00:42' },
  ])('at $at: $time', async ({ id = marketStreet, now, time }) => {
    const { basket } = await setUpPlatform(now).fillBasket(id);
    expect(basket).toMatchObject({ earliestreadytime: time, readytime: time, timewanted: null });
  });
});

describe('setting an order time', () => {
  const at = (day: number, hour: number, minute: number) => ({
    ...{ year: 2026, month: 3, day, hour, minute },
    ismanualfire: false,
  });

  it.each([
    { wanted: at(10, 9, 45), status: 200 },
    { wanted: at(10, 9, 11), status: 400, why: 'before it can be ready' },
    { wanted: at(10, 14, 30), status: 200 },
    { wanted: at(10, 14, 45), status: 400, why: 'closed' },
    { wanted: at(17, 9, 0), status: 200 },
    { wanted: at(18, 9, 0), status: 400, why: 'too far ahead' },
    { wanted: at(31, 9, 0), status: 400 },
    { wanted: at(10, 25, 0), status: 400, why: 'no such hour' },
    { wanted: { ismanualfire: true }, status: 400, why: 'not offered here' },
  ])('$wanted: $status $why', async ({ wanted, status }) => {
    const { send } = await setUpPlatform().fillBasket(marketStreet, omelet);
    expect((await send('PUT', '/timewanted', wanted)).status).toBe(status);
  });

  it('names the products that are unavailable at that time', async () => {
    const { send } = await setUpPlatform().fillBasket(marketStreet, [1103], omelet);

    const rejected = await send('PUT', '/timewanted', at(10, 12, 0));

    expect(rejected.body.message).toBe('French Toast is not available at this time.');
    expect((await send('GET')).body.timemode).toBe('asap');
  });
});

describe('setting the handoff', () => {
  it.each([
    { restaurant: marketStreet, wanted: 'curbside', given: 'curbside' },
    { restaurant: marketStreet, wanted: 'delivery', given: 'dispatch' },
    { restaurant: foundryRow, wanted: 'dispatch', given: 'delivery' },
    { restaurant: foundryRow, wanted: 'curbside', given: undefined },
    { restaurant: orchardGate, wanted: 'pickup', given: undefined },
  ])('$wanted at $restaurant: $given', async ({ restaurant, wanted, given }) => {
    const { send } = await setUpPlatform().fillBasket(restaurant);
    const { status, body } = await send('PUT', '/deliverymode', { deliverymode: wanted });
    expect(status).toBe(given ? 200 : 400);
    expect(body.deliverymode).toBe(given);
  });

  it('to pickup removes the address, and an address out of range is rejected', async () => {
    const { send } = await setUpPlatform().fillBasket(marketStreet, omelet);
    const ferryLane = { ...tailorStreet, streetaddress: '8 Ferry Lane', zipcode: '60993' };

    expect((await send('PUT', '/dispatchaddress', ferryLane)).status).toBe(400);
    const delivered = await send('PUT', '/dispatchaddress', tailorStreet);
    const picked = await send('PUT', '/deliverymode', { deliverymode: 'pickup' });

    expect(delivered.body.deliveryaddress).toMatchObject(tailorStreet);
    expect(picked.body.deliveryaddress).toBeNull();
  });
});

describe('validation', () => {
  it.each([
    { what: 'an empty bag', restaurant: marketStreet, lines: [], says: 'Your bag is empty.' },
    { what: 'a closed restaurant', restaurant: lanternHill, lines: [omelet], says: 'closed' },
    {
      what: 'too many items for ASAP',
      restaurant: foundryRow,
      lines: Array<LineShorthand>(9).fill(omelet),
      says: 'later time',
      num: 210,
    },
  ])('rejects $what', async ({ restaurant, lines, says, num }) => {
    const { send } = await setUpPlatform().fillBasket(restaurant, ...lines);
    const { status, body } = await send('POST', '/validate', {});
    expect(status).toBe(400);
    expect(body.message).toContain(says);
    expect(body.error.num).toBe(num);
  });

  it('requires address and minimum for delivery, but no vehicle yet for curbside', async () => {
    const { send } = await setUpPlatform().fillBasket(foundryRow, omelet);
    const validate = async () => (await send('POST', '/validate', {})).body.message;

    await send('PUT', '/deliverymode', { deliverymode: 'delivery' });
    expect(await validate()).toContain('delivery address');
    await send('PUT', '/deliveryaddress', tailorStreet);
    expect(await validate()).toContain('$15.00');
    await send('POST', '/products/batch', { products: [{ productid: 70021202, quantity: 1 }] });
    expect(await validate()).toBeUndefined();

    const curbside = await setUpPlatform().fillBasket(marketStreet, omelet);
    await curbside.send('PUT', '/deliverymode', { deliverymode: 'curbside' });
    expect((await curbside.send('POST', '/validate', {})).status).toBe(200);
  });
});

describe('a transfer', () => {
  it('keeps the basket and its lines, and names unavailable products', async () => {
    const trout: LineShorthand = [1302, 50101];
    const { send, basket } = await setUpPlatform().fillBasket(marketStreet, trout, omelet);
    await send('PUT', '/dispatchaddress', tailorStreet);

    const { body } = await send('POST', '/transfer', { vendorid: foundryRow });

    expect(body.itemsnottransferred).toEqual([{ name: 'Smoked Trout Benedict', quantity: 1 }]);
    expect(body.basket).toMatchObject({
      ...{ id: basket.id, vendorid: foundryRow, deliverymode: 'delivery' },
      products: [{ id: basket.products[1]?.id, productId: 70021202 }],
      customfields: [],
    });
  });

  it('drops the tip if the new restaurant takes none', async () => {
    const { send } = await setUpPlatform().fillBasket(marketStreet, omelet);
    await send('PUT', '/tip', { amount: 3 });
    const there = await send('POST', '/transfer', { vendorid: orchardGate });
    expect(there.body.basket).toMatchObject({ tip: 0, total: 12.92 });
  });

  it.each([
    { from: marketStreet, to: oldMill },
    { from: oldMill, to: marketStreet },
    { from: marketStreet, to: 7005 },
    { from: marketStreet, to: 1 },
  ])('from $from to $to is rejected and changes nothing', async ({ from, to }) => {
    const { send } = await setUpPlatform().fillBasket(from, omelet);
    const rejected = await send('POST', '/transfer', { vendorid: to });
    expect(rejected.status).toBeGreaterThanOrEqual(400);
    expect((await send('GET')).body.vendorid).toBe(from);
  });
});

describe('a basket', () => {
  it('expires 48 hours after its last change', async () => {
    const { platform, fillBasket } = setUpPlatform();
    const { send } = await fillBasket(marketStreet, omelet);

    platform.clock.set(platform.clock.now() + 49 * 3_600_000);
    const { status, body } = await send('GET');

    expect({ status, body }).toMatchObject({ status: 400, body: { num: 209 } });
  });
});

it.each([
  { path: '/tip', body: { amount: -1 } },
  { path: '/tip', body: { amount: 1000 } },
  { path: '/deliverymode', body: { deliverymode: 'rocket' } },
  { path: '/dispatchaddress', body: { streetaddress: '12 Tailor St' } },
  { path: '/products/batch', body: { products: 'all' } },
  { path: '/customfields', body: { id: 77, value: 'x' } },
])('an invalid request returns an error message and changes nothing: $path', async (request) => {
  const { send } = await setUpPlatform().fillBasket(marketStreet, omelet);
  const before = (await send('GET')).body;

  const rejected = await send('PUT', request.path, request.body);

  expect(rejected.status).toBe(400);
  expect(rejected.body.message).toBeTruthy();
  expect((await send('GET')).body).toEqual(before);
});
