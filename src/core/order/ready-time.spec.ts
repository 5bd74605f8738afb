/*
 * Checks the texts that tell when a basket or an order is ready, across screens and build
 * settings. The clock is fixed before each test, so words such as "today" and the minutes left are
 * predictable. The first tests cover opening hours, the bag, a missing restaurant and earlier
 * orders; the nested group turns on ranges of minutes and repeats the main labels.
 */
import { libraryEnvironment } from '../config/environment';
import { aBasket, aRestaurant, openOn } from '../testing/records';
import { clock } from '../time/clock';
import { readRestaurantTime } from '../time/restaurant-time';
import { Order } from './order';
import {
  dayAndTimeLabel,
  estimateLabel,
  fullOrderTimeLabel,
  orderTimeLabel,
  readyAtLabel,
  readyRangeLabel,
} from './ready-time';

describe('ready time labels', () => {
  // Takes a day in March 2026 and a time, so '10 09:00' is March 10th at 9:00 in UTC-5.
  const at = (time: string) => readRestaurantTime(`202603${time}`, -5);

  beforeEach(() => clock.set(at('10 08:00').valueOf()));
  afterEach(() => clock.reset());

  // At 09:00 the business hours have begun, but dispatch starts at 11:00. 13:01 is just past the
  // end of dispatch, so the next opening is the one on the 11th.
  it.each([
    { mode: 'pickup', now: '10 09:00', label: 'ASAP' },
    { mode: 'dispatch', now: '10 09:00', label: 'Opens today at 11:00 AM' },
    { mode: 'dispatch', now: '10 13:01', label: 'Opens tomorrow at 7:00 AM' },
  ] as const)('an ASAP order for $mode at $now shows "$label"', ({ mode, now, label }) => {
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

  // The estimate runs from 3 minutes below to 2 above: 10 gives 7-12, and 1 gives 0-3 because the
  // lower end stops at 0. A lead of 0 falls back to the time until ready: 08:00 to 09:15 is 75
  // minutes, so 72-77. If that is 0 too, no estimate is shown.
  it.each([
    { wanted: '10 14:05', label: 'Today at 2:05 PM' },
    { wanted: '11 00:00', label: 'Tomorrow at 12:00 AM' },
    { wanted: '12 09:05', label: 'March 12th, 2026 at 9:05 AM' },
    { wanted: null, lead: 10, label: 'ASAP (est. 7-12 minutes)' },
    { wanted: null, lead: 1, label: 'ASAP (est. 0-3 minutes)' },
    { wanted: null, lead: 0, label: 'ASAP (est. 72-77 minutes)' },
    { wanted: null, lead: 0, ready: '10 08:00', label: 'ASAP' },
  ])('the bag shows "$label"', ({ wanted, lead, ready = '10 09:15', label }) => {
    const basket = aBasket({
      timemode: wanted ? 'advance' : 'asap',
      timewanted: wanted && at(wanted),
      leadtimeestimateminutes: lead,
    });
    // Extra seconds must not change the minutes.
    basket.earliestreadytime = at(ready).add(30, 'second');

    expect(dayAndTimeLabel(basket)).toBe(label);
  });

  it('a bag without its restaurant shows no time, because the time zone is unknown', () => {
    const remembered = aBasket({
      restaurant: undefined,
      timemode: 'advance',
      timewanted: '2026-03-10T17:00:00.000Z',
    });
    const labels = [orderTimeLabel, fullOrderTimeLabel, dayAndTimeLabel];
    // `fullOrderTimeLabel` still has the word "Scheduled" to show; the other two have nothing left
    // without a time.
    expect(labels.map((label) => label(remembered))).toEqual(['', 'Scheduled', '']);
  });

  // Without a ready time, the label is the day of placing alone, with no hour.
  it.each([
    { readytime: '20260310 09:15', label: 'Today at 9:15 AM' },
    { readytime: null, label: '03/08' },
  ])('an earlier order shows "$label"', ({ label, ...order }) => {
    const restaurant = aRestaurant();
    const placed = new Order({ timeplaced: '20260308 09:00', restaurant, ...order });
    expect(readyAtLabel(placed)).toBe(label);
  });

  describe('in builds that promise a range of minutes', () => {
    beforeEach(() => (libraryEnvironment.showTimeReadyRange = true));

    it('ASAP orders show the range, later ones their time', () => {
      const basket = aBasket({ leadtimeestimateminutes: 10 });
      const later = aBasket({ timemode: 'advance', timewanted: at('10 14:05') });

      // The window adds 0 and 5 minutes to the lead time of 10. An empty basket uses a different
      // window, which adds 10 and 15.
      expect(orderTimeLabel(basket)).toBe('10 - 15 minutes');
      expect(fullOrderTimeLabel(basket)).toBe('ASAP, 10 - 15 minutes');
      expect(dayAndTimeLabel(basket)).toBe('ASAP (10 - 15 minutes)');
      expect(readyRangeLabel(aBasket({ products: [], leadtimeestimateminutes: 10 }))).toBe(
        '20 - 25 minutes',
      );
      expect(dayAndTimeLabel(later)).toBe('Today at 2:05 PM');
      // `estimateLabel` doesn't look at the time mode, so a later order gets a range as well.
      expect(estimateLabel(later)).toBe('12 - 17 minutes');
    });

    // From 09:00 to 09:12 is 12 minutes. With the offset on, the 20 minutes are the least that is
    // promised, so the range starts there.
    it.each([
      { offsetOrderTime: false, range: '12 - 17 minutes' },
      { offsetOrderTime: true, range: '20 - 25 minutes' },
    ])('a placed order shows $range', ({ range, ...setting }) => {
      Object.assign(libraryEnvironment, setting, { orderTimeOffsetMinutes: 20 });
      const times = { timeplaced: at('10 09:00'), readytime: at('10 09:12') };

      expect(readyRangeLabel(new Order({ ...times, timemode: 'asap' }))).toBe(range);
    });
  });
});
