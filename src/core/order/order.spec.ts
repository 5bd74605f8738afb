/*
 * Checks how an order settles its times while it is constructed: reading them in the restaurant's
 * offset, applying the minimum pickup time and preferring a requested time. Shorter tests cover
 * pickup modes, charges, address comparison, the token's lifetime and billing account ids. Some
 * tests change the shared settings or the clock and put them back at the end.
 */
import { libraryEnvironment } from '../config/environment';
import { BillingAccount } from '../payment/billing-account';
import { OloCheckoutPaymentToken } from '../payment/card-entry';
import { aRestaurant } from '../testing/records';
import { clock } from '../time/clock';
import { UserDeliveryAddress } from './delivery-address';
import { Order } from './order';

describe('an order', () => {
  it('a manualfire order with a requested time is for later, at that time', () => {
    const order = new Order({
      restaurant: aRestaurant(),
      timemode: 'manualfire',
      timeplaced: '20260310 08:05',
      readytime: '20260310 08:30',
      customfields: [{ label: 'timewanted', value: '20260310 12:00' }],
    });

    // The requested 12:00 replaces the ready time of 08:30 and turns the order from ASAP into a
    // later one. The time of placing stays as it was.
    expect([order.inASAPMode(), order.inLaterMode()]).toEqual([false, true]);
    expect(order.readytime?.format()).toBe('2026-03-10T12:00:00-05:00');
    expect(order.timeplaced?.format()).toBe('2026-03-10T08:05:00-05:00');
  });

  it('a requested time keeps its hour if the clocks change before the order', () => {
    // The text has the offset -06:00 but the restaurant is at -5. The hour is kept and the offset
    // replaced; converting the instant would give 10:00 instead.
    const value = '2026-03-08T09:00:00.000-06:00';
    const order = new Order({
      restaurant: aRestaurant({ utcoffset: -5 }),
      customfields: [{ label: 'timewanted', value }],
    });
    expect(order.readytime?.format()).toBe('2026-03-08T09:00:00-05:00');
  });

  it('times show the restaurant’s hours even if the restaurant is unknown', () => {
    expect(new Order({ readytime: '20260310 08:30' }).readytime?.format('HH:mm')).toBe('08:30');
  });

  // With 20 minutes from 08:05, the earliest time is 08:25. It raises 08:17 for pickup, leaves the
  // later 08:40 alone and doesn't apply to dispatch.
  it.each([
    { deliverymode: 'pickup', readytime: '20260310 08:17', ready: '08:25' },
    { deliverymode: 'curbside', readytime: '20260310 08:40', ready: '08:40' },
    { deliverymode: 'dispatch', readytime: '20260310 08:17', ready: '08:17' },
  ] as const)(
    'an ASAP order for $deliverymode, with a minimum time for pickup, is ready at $ready',
    ({ ready, ...order }) => {
      const { offsetOrderTime, orderTimeOffsetMinutes } = libraryEnvironment;
      // The `Order` constructor reads these settings, so they must be set before an order is
      // created.
      Object.assign(libraryEnvironment, { offsetOrderTime: true, orderTimeOffsetMinutes: 20 });

      const placed = new Order({ ...order, timemode: 'asap', timeplaced: '20260310 08:05' });

      expect(placed.readytime?.format('HH:mm')).toBe(ready);
      // An order copied from another goes through the same steps again, and its time must not move
      // a second time.
      expect(new Order({ ...placed }).readytime?.format('HH:mm')).toBe(ready);
      Object.assign(libraryEnvironment, { offsetOrderTime, orderTimeOffsetMinutes });
    },
  );

  it('drive-thru doesn’t count as pickup', () => {
    expect(new Order({ deliverymode: 'drivethru' }).isPickup()).toBe(false);
    expect(new Order({ deliverymode: 'curbside' }).isPickup()).toBe(true);
  });

  it('taxes and fees are added up', () => {
    expect(
      new Order({ salestax: 1.5, fees: [{ amount: 0.5 }, { amount: 1 }] }).getTaxesAndFeesTotal(),
    ).toBe(3);
  });
});

it('addresses are equal if only state or phone differ', () => {
  const address = new UserDeliveryAddress({
    streetaddress: '12 Tailor St',
    city: 'Quillhaven',
    zipcode: '60991',
  });

  expect(
    address.equals(new UserDeliveryAddress({ ...address, state: 'IL', phonenumber: '1' })),
  ).toBe(true);
  expect(address.equals(new UserDeliveryAddress({ ...address, building: 'Apt 5' }))).toBe(false);
  // The state is null here and leaves no gap between the commas.
  expect(address.toGeocodeQuery()).toBe('12 Tailor St, Quillhaven, 60991');
});

it('a hosted checkout token expires after two hours', () => {
  const token = new OloCheckoutPaymentToken({ accesstoken: 'cot-1' });

  // The limit itself is excluded: valid after 119 minutes, expired at exactly 120.
  clock.set(token.createdAt + 119 * 60_000);
  expect(token.isValid()).toBe(true);
  clock.set(token.createdAt + 120 * 60_000);
  expect(token.isValid()).toBe(false);
  clock.reset();
});

it('a billing account prefers its string id', () => {
  expect(new BillingAccount({ accountid: '1', accountidstring: 'acc-1' }).accountid).toBe('acc-1');
});
