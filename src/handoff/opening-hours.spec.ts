/*
 * Checks opening hours against one restaurant whose calendars differ by type, so each result shows
 * which calendar was used. The first test passes the time directly, the second combines a fixed
 * clock with a basket's order time, and the last only formats labels.
 */
import { aBasket, aRestaurant, openOn } from '../core/testing/records';
import { clock } from '../core/time/clock';
import { readRestaurantTime } from '../core/time/restaurant-time';
import { checkStoreIsOpen, formatHours, isOpenByHandoff } from './opening-hours';

const at = (time: string) => readRestaurantTime(`202603${time}`, -5);

const restaurant = aRestaurant({
  calendars: [
    { type: 'business', ranges: [openOn(10, '07:00', '14:30'), openOn(11, '07:00', '14:30')] },
    { type: 'dispatch', ranges: [openOn(10, '11:00', '13:00')] },
  ],
});

describe('opening hours', () => {
  afterEach(() => clock.reset());

  // Both ends of a range count as open: 14:30 is served, 14:31 isn't. Dispatch at 10:00 is closed
  // although the business range covers it, because that mode's own calendar starts at 11:00.
  it.each([
    { mode: 'pickup', time: '10 07:00', open: true },
    { mode: 'pickup', time: '10 14:30', open: true },
    { mode: 'pickup', time: '10 14:31', open: false },
    { mode: 'dispatch', time: '10 10:00', open: false },
    { mode: 'dispatch', time: '10 11:00', open: true },
  ] as const)('serve $mode at $time: $open', ({ mode, time, open }) => {
    const basket = aBasket({ restaurant, deliverymode: mode });

    expect(checkStoreIsOpen(restaurant, basket, at(time))).toBe(open);
  });

  it('are checked at the basket’s order time, otherwise now, and only in the given calendar', () => {
    // 20:00 is past the 14:30 close, so true can only come from the basket's time, 09:00 on March
    // 11.
    clock.set(at('10 20:00').valueOf());
    const tomorrow = aBasket({ restaurant, timemode: 'advance', timewanted: '20260311 09:00' });

    expect(isOpenByHandoff(restaurant, 'business', tomorrow)).toBe(true);
    expect(isOpenByHandoff(restaurant, 'business')).toBe(false);
    // A missing calendar means closed here, without the fallback to business hours that
    // `servingCalendar` has.
    expect(isOpenByHandoff(restaurant, 'carryout', tomorrow)).toBe(false);
    expect(isOpenByHandoff(null, 'business')).toBe(false);
  });

  it.each([
    { label: '7:00 AM to 2:30 PM', day: '7:00 AM - 2:30 PM', today: '7:00 AM until 2:30 PM' },
    { label: '10:00 PM to midnight', day: '10:00 PM - 12:00 AM', today: '10:00 PM until 12:00 AM' },
    {
      label: '7:00 AM to 11:00 AM, 5:00 PM to 9:00 PM',
      day: '7:00 AM - 11:00 AM, 5:00 PM - 9:00 PM',
      today: '7:00 AM until 11:00 AM, 5:00 PM until 9:00 PM',
    },
    { label: '24 hours', day: '24 hours', today: '24 hours' },
    { label: 'Closed', day: 'Closed', today: 'Closed' },
  ])('format "$label" as "$day"', ({ label, day, today }) => {
    expect([formatHours(label), formatHours(label, true)]).toEqual([day, today]);
  });
});
