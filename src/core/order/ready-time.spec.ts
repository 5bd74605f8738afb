import type { Basket } from '../basket/basket';
import { libraryEnvironment } from '../config/environment';
import type { DataOf } from '../record/base-model';
import { aBasket, aRestaurant, openOn } from '../testing/records';
import { clock } from '../time/clock';
import { readRestaurantTime } from '../time/restaurant-time';
import { Order } from './order';
import { dayAndTimeLabel, orderTimeLabel, splitWaitTimeLabel, waitTimeLabel } from './ready-time';

describe('when food is ready, in words', () => {
  const at = (time: string) => readRestaurantTime(`202603${time}`, -5);
  const anOrder = (data: DataOf<Order>) =>
    new Order({ restaurant: aRestaurant(), timemode: 'asap', ...data });

  beforeEach(() => clock.set(Date.UTC(2026, 2, 10, 13, 0)));
  afterEach(() => clock.reset());

  it.each([
    { mode: 'pickup', ready: '10 09:07', head: 'Pickup Time', time: 'Today at 9:15 AM' },
    { mode: 'curbside', ready: '10 09:30', head: 'Pickup Time', time: 'Today at 9:30 AM' },
    { mode: 'dispatch', ready: '10 23:50', head: 'Delivery Time', time: 'Tomorrow at 12:00 AM' },
    { mode: 'delivery', ready: '12 14:00', head: '', time: 'Thursday, March 12 at 2:00 PM' },
  ] as const)('$mode at $ready', ({ mode, ready, head, time }) => {
    const basket = aBasket({ deliverymode: mode });
    basket.earliestreadytime = at(ready);

    expect(splitWaitTimeLabel(basket)).toEqual([head, time]);
  });

  it('joins both for the cards of orders, and leaves the record as it is', () => {
    const basket = aBasket({ timemode: 'advance', timewanted: at('10 09:07') });

    expect(waitTimeLabel(basket)).toBe('Scheduled for pickup (today at 9:15 AM.)');
    expect(basket.timewanted?.minute()).toBe(7);
    expect(waitTimeLabel(anOrder({}))).toBe('');
  });

  it.each([
    { mode: 'pickup', now: '10 09:00', label: 'ASAP' },
    { mode: 'dispatch', now: '10 09:00', label: 'Opens today at 11:00 AM' },
    { mode: 'dispatch', now: '10 13:01', label: 'Opens tomorrow at 7:00 AM' },
  ] as const)('is "$label" for $mode at $now', ({ mode, now, label }) => {
    clock.set(at(now).valueOf());
    const restaurant = aRestaurant({
      calendars: [
        { type: 'business', ranges: [openOn(10, '07:00', '14:30')] },
        {
          type: 'dispatch',
          ranges: [openOn(10, '11:00', '13:00'), openOn(11, '07:00', '13:00')],
        },
      ],
    });

    expect(orderTimeLabel(aBasket({ restaurant, deliverymode: mode, timemode: 'asap' }))).toBe(
      label,
    );
  });

  it.each([
    { wanted: '10 14:05', label: 'Today at 2:05 PM' },
    { wanted: '11 00:00', label: 'Tomorrow at 12:00 AM' },
    { wanted: '12 09:05', label: 'March 12th, 2026 at 9:05 AM' },
    { wanted: null, lead: 10, label: 'ASAP (est. 7-12 minutes)' },
    { wanted: null, lead: 1, label: 'ASAP (est. 0-3 minutes)' },
    { wanted: null, lead: 0, label: 'ASAP (est. 72-77 minutes)' },
  ])('the bag reads "$label"', ({ wanted, lead, label }) => {
    const basket = aBasket({
      timemode: wanted ? 'advance' : 'asap',
      timewanted: wanted && at(wanted),
      leadtimeestimateminutes: lead,
    });
    basket.earliestreadytime = at('10 09:15');

    expect(dayAndTimeLabel(basket)).toBe(label);
  });

  it('can be a range of minutes', () => {
    Object.assign(libraryEnvironment, { showTimeReadyRange: true });
    const basket = (data: DataOf<Basket>) => aBasket({ leadtimeestimateminutes: 10, ...data });
    const times = { timeplaced: at('10 09:00'), readytime: at('10 09:12') };

    expect(splitWaitTimeLabel(basket({}))).toEqual(['ASAP', '10 - 15 minutes']);
    expect(splitWaitTimeLabel(basket({ products: [] }))[1]).toBe('20 - 25 minutes');
    const order = anOrder({ deliverymode: 'drivethru', ...times });
    expect(splitWaitTimeLabel(order)).toEqual(['', '12 - 17 minutes']);

    Object.assign(libraryEnvironment, { offsetOrderTime: true, orderTimeOffsetMinutes: 20 });
    expect(splitWaitTimeLabel(order)[1]).toBe('20 - 25 minutes');
  });
});
