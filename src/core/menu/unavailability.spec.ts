/*
 * Checks the texts that tell guests when or why a product can't be ordered. The first block
 * compares product schedules with a restaurant's hours and reads the combined ranges. The second
 * runs the whole decision for a basket on a Tuesday at noon. Both use the same restaurant, whose
 * closing time differs between weekdays and weekends.
 */
import { DataOf } from '../record/base-model';
import { aBasket, aProduct, aRestaurant, openOn } from '../testing/records';
import { AvailabilitySchedule } from './availability-schedule';
import { CategoryProduct } from './category-product';
import { returnNewRanges, unavailabilityOf } from './unavailability';

/** Returns a restaurant that is open from Monday, March 9, for as many days as hours are given. */
const openWith = (...hours: [string, string][]) =>
  aRestaurant({
    calendars: {
      calendar: [
        { type: 'business', ranges: hours.map(([start, end], day) => openOn(9 + day, start, end)) },
      ],
    },
  });
/**
 * Weekdays close at 14:30 and weekends at 15:00. A product served until 14:30 every day therefore
 * ends at closing time on five days only, and splits into two ranges.
 */
const weekdays = Array<[string, string]>(5).fill(['07:00', '14:30']);
const weekend = Array<[string, string]>(2).fill(['07:00', '15:00']);
const restaurant = openWith(...weekdays, ...weekend);

describe('the hours of a product', () => {
  const everyday = { day: 'everyday' };

  it.each([
    {
      schedules: [{ ...everyday, startTime: '07:00', endTime: '14:30' }],
      shown: [
        ['Weekdays', '07:00', 'Close'],
        ['Weekends', 'Open', '14:30'],
      ],
    },
    {
      schedules: [{ ...everyday, startTime: '11:00', endTime: 'close' }],
      shown: [['Everyday', '11:00', 'Close']],
    },
    {
      schedules: [
        { day: 'Mon, Wed', startTime: '07:30', endTime: '09:00' },
        { day: 'Mon', startTime: '12:00', endTime: '14:00' },
        { day: 'Wed', startTime: '12:00', endTime: '14:00' },
      ],
      shown: [
        ['Monday,Wednesday', '07:30', '09:00'],
        ['Monday,Wednesday', '12:00', '14:00'],
      ],
    },
    { schedules: [{ ...everyday, storeIds: ['999'] }], shown: undefined },
  ])('show as $shown', ({ schedules, shown }) => {
    // At most one end is replaced for matching the restaurant's hours, and closing goes first:
    // 07:00 to 14:30 on a weekday gives "07:00 to Close", though 07:00 is also the opening time.
    // On weekends 14:30 is before closing, so the start becomes "Open".
    expect(read(schedules, restaurant)).toEqual(shown);
  });

  it('list each weekday if the restaurant is closed on one of them', () => {
    const closedOnSunday = openWith(...Array<[string, string]>(6).fill(['07:00', '15:00']));

    // The schedule covers seven days but the restaurant opens on six, so the counts differ and
    // "Everyday" isn't used. Sunday has no hours to compare with, yet a schedule without times
    // still gives "Open" and "Close" there, so it joins the other days.
    expect(read([everyday], closedOnSunday)).toEqual([
      ['Monday,Tuesday,Wednesday,Thursday,Friday,Saturday,Sunday', 'Open', 'Close'],
    ]);
  });

  function read(schedules: { day: string }[], at: typeof restaurant) {
    const records = schedules.map((schedule) => new AvailabilitySchedule({ ...schedule }));
    return returnNewRanges(records, at)?.map(({ day, startTime, endTime }) => [
      day.join(),
      startTime,
      endTime,
    ]);
  }
});

describe('an unavailable product', () => {
  const window = (from: string, to: string) => {
    const [start, end] = [from, to].map((text) => text.split(' '));
    return { from: { day: start![0]!, time: start![1]! }, to: { day: end![0]!, time: end![1]! } };
  };
  const breakfast = [
    { key: 'availability', value: '{"day":"weekdays","startTime":"open","endTime":"11:00"}' },
  ];

  it.each<{ product: DataOf<CategoryProduct>; because?: string; note?: string }>([
    { product: {} },
    { product: { unavailablehandoffmodes: ['curbside'] } },
    {
      product: { metadata: breakfast },
      because: 'time',
      note: 'Served Weekdays,\nOpen to 11:00\u00a0AM',
    },
    {
      product: {
        availability: {
          times: [
            window('Monday 17:00', 'Monday 21:00'),
            window('Thursday 11:00', 'Thursday 13:00'),
          ],
        },
      },
      because: 'time',
      note: 'Served Monday,\n5:00\u00a0PM to Close; Thursday,\n11:00\u00a0AM to 1:00\u00a0PM',
    },
    {
      product: { availability: { times: [window('Thursday 11:00', 'Friday 14:00')] } },
      because: 'time',
      note: 'Served Thursday 11:00\u00a0AM to Friday 2:00\u00a0PM',
    },
    {
      product: { unavailablehandoffmodes: ['pickup'] },
      because: 'handoff',
      note: 'Not available for pickup',
    },
    {
      product: { availability: { isdisabled: true } },
      because: 'soldOut',
      note: 'Item Unavailable',
    },
  ])('with reason $because shows: $note', ({ product, because, note }) => {
    // March 10 is a Tuesday. Noon is past the weekday breakfast and outside the Monday and
    // Thursday windows.
    const basket = aBasket({ restaurant, timewanted: '20260310 12:00' });
    // Monday 17:00 to 21:00 ends after the 14:30 closing time, so its note says "Close". A window
    // across two days skips that comparison and keeps its own times.
    const found = unavailabilityOf(new CategoryProduct(aProduct(product)), basket);

    // Rows without a reason expect undefined. Curbside is one of them, as the basket has another
    // handoff mode.
    expect(found).toEqual(because && { because, note });
  });
});
