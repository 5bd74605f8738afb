/*
 * Checks which days and times are offered for a later order, and when ASAP is possible. Most tests
 * fix the clock, build a restaurant with `openAt`, and let `offered` reduce the result to one line
 * per day with its first and last time. With the default settings, the expected times start 15
 * minutes after a full opening hour and end 15 minutes before closing. Tests that change those
 * shared settings rely on `afterEach` to restore them.
 */
import { libraryEnvironment } from '../core/config/environment';
import type { CalendarType } from '../core/restaurant/calendar';
import { RestaurantData } from '../core/restaurant/restaurant';
import { aBasket, aRestaurant, openOn } from '../core/testing/records';
import { clock } from '../core/time/clock';
import { readRestaurantTime, restaurantNow } from '../core/time/restaurant-time';
import { getAcceptableOrderDates, isAsapAvailable } from './order-times';

type Range = ReturnType<typeof openOn>;

const offset = -5;
/**
 * Takes the day and time within March 2026: "10 13:50" is read as "20260310 13:50" at the
 * restaurant's offset.
 */
const at = (time: string) => readRestaurantTime(`202603${time}`, offset);

/** Returns a restaurant with these hours. The current day is Tuesday, March 10. */
function openAt(ranges: Range[], data: RestaurantData = {}, type: CalendarType = 'business') {
  // `data` is spread last, so a test can replace the calendars or the limit of 7 days.
  return aRestaurant({ advanceorderdays: 7, calendars: [{ type, ranges }], ...data });
}

/** Returns the days and times as a list such as "Today, March 10th: 10:15 … 21:45". */
function offered(restaurant: ReturnType<typeof openAt>, ready: string, mode = 'pickup') {
  const basket = aBasket({
    restaurant,
    deliverymode: mode as 'pickup',
    earliestreadytime: `202603${ready}`,
  });
  // The assertions on the first and last time hold because a day is only added to the list
  // together with its first time.
  return getAcceptableOrderDates(restaurant, basket, restaurantNow(offset)).map(
    ({ label, times }) =>
      `${label}: ${times.at(0)!.format('HH:mm')} … ${times.at(-1)!.format('HH:mm')}`,
  );
}

describe('the times of a later order', () => {
  // A copy, because the tests write to the shared object itself. Without restoring it, changed
  // offsets would shift the times in later tests.
  const settings = { ...libraryEnvironment };

  afterEach(() => {
    Object.assign(libraryEnvironment, settings);
    clock.reset();
  });

  // The ready time matters only while the restaurant is open: at 13:50, ready at 14:07 gives 14:15
  // first. At 08:00, before opening, 10:15 is offered although the order is ready at 10:31. The
  // grid counts from the full hour, so opening at 10:10 gives 10:15, and opening at 10:30 gives
  // 10:30 itself.
  it.each([
    {
      name: 'an open restaurant offers times from when the order can be ready',
      now: '10 13:50',
      ready: '10 14:07',
      hours: [openOn(10, '10:00', '22:00')],
      days: ['Today, March 10th: 14:15 … 21:45'],
    },
    {
      name: 'the first time is on the 15-minute grid after opening',
      now: '09 23:00',
      ready: '10 10:15',
      hours: [
        openOn(10, '10:00', '12:00'),
        openOn(11, '10:10', '12:00'),
        openOn(12, '10:30', '12:00'),
      ],
      days: [
        'Tomorrow, March 10th: 10:15 … 11:45',
        'Wednesday, March 11th: 10:15 … 11:45',
        'Thursday, March 12th: 10:30 … 11:45',
      ],
    },
    {
      name: 'before opening the first times ignore when the bag could be ready',
      now: '10 08:00',
      ready: '10 10:31',
      hours: [openOn(10, '10:00', '12:00')],
      days: ['Today, March 10th: 10:15 … 11:45'],
    },
    {
      name: 'hours past midnight run into the next day',
      now: '10 12:00',
      ready: '10 17:15',
      hours: [openOn(10, '17:00', '01:00', 11), openOn(12, '17:00', '18:00')],
      days: [
        'Today, March 10th: 17:15 … 23:45',
        'Tomorrow, March 11th: 00:00 … 00:45',
        'Thursday, March 12th: 17:15 … 17:45',
      ],
    },
    {
      name: 'a restaurant that is closed today offers the next open day',
      now: '10 12:00',
      ready: '11 08:15',
      hours: [openOn(9, '08:00', '14:00'), openOn(11, '08:00', '14:00')],
      days: ['Tomorrow, March 11th: 08:15 … 13:45'],
    },
    {
      name: 'an old basket offers no times in the past',
      now: '10 15:00',
      ready: '10 08:00',
      hours: [openOn(10, '07:00', '14:30'), openOn(11, '07:00', '14:30')],
      days: ['Tomorrow, March 11th: 07:15 … 14:15'],
    },
  ])('$name', ({ now, ready, hours, days }) => {
    clock.set(at(now).valueOf());

    expect(offered(openAt(hours), ready)).toEqual(days);
  });

  it('include each time once if opening hours overlap', () => {
    clock.set(at('10 08:00').valueOf());
    // The first range yields 10:15 to 10:45, the second 10:15 to 11:00. Only 11:00 is new, so it
    // is the only time that the second range adds.
    const restaurant = openAt([openOn(10, '10:00', '11:00'), openOn(10, '10:00', '11:15')]);

    const [today] = getAcceptableOrderDates(restaurant, aBasket({ restaurant }), restaurantNow(-5));

    expect(today!.times.map((time) => time.format('HH:mm'))).toEqual([
      '10:15',
      '10:30',
      '10:45',
      '11:00',
    ]);
  });

  // The limit counts days after today, so 1 covers March 10 and 11. Null doesn't mean unlimited:
  // it keeps only the first day offered, like 0 does here.
  it.each([
    { advanceorderdays: 1, days: 2 },
    { advanceorderdays: 0, days: 1 },
    { advanceorderdays: null, days: 1 },
  ])('cover $days days if orders are taken $advanceorderdays days ahead', (row) => {
    clock.set(at('10 08:00').valueOf());
    const hours = [10, 11, 12].map((day) => openOn(day, '10:00', '12:00'));
    const { advanceorderdays } = row;

    expect(offered(openAt(hours, { advanceorderdays }), '10 10:15')).toHaveLength(row.days);
  });

  it('for a delivery use the calendar of the restaurant’s or the external couriers', () => {
    clock.set(at('10 08:00').valueOf());
    const calendars = [
      { type: 'business' as const, ranges: [openOn(10, '07:00', '22:00')] },
      { type: 'delivery' as const, ranges: [openOn(10, '11:00', '13:00')] },
      { type: 'dispatch' as const, ranges: [openOn(10, '12:00', '14:00')] },
    ];
    // The basket's mode stays "dispatch" throughout, so the differing results come from the
    // restaurant's own flags. With neither flag, no times are offered, even though the calendars
    // have ranges.
    const times = (data: RestaurantData) =>
      offered(openAt([], { calendars, ...data }), '10 08:30', 'dispatch');

    expect(times({ candeliver: true })).toEqual(['Today, March 10th: 11:15 … 12:45']);
    expect(times({ supportsdispatch: true })).toEqual(['Today, March 10th: 12:15 … 13:45']);
    expect(times({})).toEqual([]);
  });

  it('list midnight under the next day only if the restaurant opens on that day', () => {
    // With the default 15 minutes before closing, the last slot would be 23:45 and midnight would
    // never come up.
    Object.assign(libraryEnvironment, {
      dosNotSupportOrders2CloseOffset: 0,
      dosNotSupportOrdersAtOpeningOffset: 0,
    });
    clock.set(at('10 08:00').valueOf());
    const late = openOn(10, '23:00', '00:00', 11);

    expect(offered(openAt([late]), '10 23:00')).toEqual(['Today, March 10th: 23:00 … 23:45']);
    // Midnight equals the end of the late range, so it needs an opening on March 11 to start that
    // day. The times from 10:00 to 11:00 then join the same entry.
    expect(offered(openAt([late, openOn(11, '10:00', '11:00')]), '10 23:00')).toEqual([
      'Today, March 10th: 23:00 … 23:45',
      'Tomorrow, March 11th: 00:00 … 11:00',
    ]);
  });

  it('start tomorrow for the restaurant’s own deliveries if those must be ordered in advance', () => {
    libraryEnvironment.deliveryMustBeAdvance = true;
    clock.set(at('10 12:00').valueOf());
    const hours = [openOn(10, '10:00', '14:00'), openOn(11, '10:00', '14:00')];
    // Only business hours are set, so the restaurant's own deliveries fall back to them.
    const restaurant = openAt(hours, { candeliver: true });
    const basket = aBasket({ restaurant, deliverymode: 'delivery' });

    // 12:00 is within opening hours, so it is the advance rule that refuses ASAP, as it refuses
    // any time today.
    expect(isAsapAvailable(restaurant, basket, restaurantNow(offset))).toBe(false);
    expect(offered(restaurant, '10 12:40', 'delivery')).toEqual([
      'Tomorrow, March 11th: 10:15 … 13:45',
    ]);
  });
});

describe('ASAP', () => {
  const restaurant = openAt([openOn(10, '07:00', '14:30')]);
  const basket = aBasket({ restaurant });

  // ASAP isn't bound by the margin before closing, so it lasts through 14:30. A pause ends exactly
  // at `busyUntil`: 12:15 is free again, while 12:00 isn't.
  it.each([
    { now: '10 06:59', free: false },
    { now: '10 07:00', free: true },
    { now: '10 14:30', free: true },
    { now: '10 14:31', free: false },
    { now: '10 12:00', busyUntil: '10 12:15', free: false },
    { now: '10 12:15', busyUntil: '10 12:15', free: true },
  ])('is available: $free at $now, busy until $busyUntil', ({ now, busyUntil, free }) => {
    expect(isAsapAvailable(restaurant, basket, at(now), busyUntil ? at(busyUntil) : null)).toBe(
      free,
    );
  });
});
