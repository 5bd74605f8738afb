/*
 * Tests a restaurant's hours, availability and handoff modes at fixed moments in March 2026. `at`
 * moves the shared clock and `withHours` builds a restaurant with the given business hours.
 * Whether it is open is worked out on each call, so a test can move the clock and ask the same
 * restaurant again. The clock is set before each test and must be reset afterwards, because it is
 * shared state.
 */
import { aRestaurant, openOn } from '../testing/records';
import { clock } from '../time/clock';
import { dayjs } from '../time/dayjs';
import { Restaurant, RestaurantData } from './restaurant';

describe('a restaurant', () => {
  // Months count from 0, so 2 is March, and the 5 hours convert a time at UTC-5 to UTC: `at(10,
  // 9)` is 14:00 UTC on Tuesday, March 10. Hours above 23 roll over, so `at(10, 22)` is 03:00 UTC
  // on the 11th.
  const at = (day: number, hour: number, minute = 0) =>
    clock.set(Date.UTC(2026, 2, day, hour + 5, minute));
  const withHours = (...ranges: ReturnType<typeof openOn>[]) =>
    aRestaurant({ calendars: { calendar: [{ type: 'business', ranges }] } });

  beforeEach(() => at(10, 9));
  afterEach(() => clock.reset());

  it.each([
    { start: '07:00', end: '14:30', endDay: 10, label: '7:00 AM to 2:30 PM' },
    { start: '07:00', end: '00:00', endDay: 11, label: '7:00 AM to midnight' },
    { start: '00:00', end: '14:00', endDay: 10, label: '12:00 AM to 2:00 PM' },
    { start: '00:00', end: '00:00', endDay: 11, label: '24 hours' },
  ])('hours are shown as "$label"', ({ start, end, endDay, label }) => {
    // An end of 00:00 needs `endDay` 11, or the range would end before it starts.
    const restaurant = withHours(openOn(10, start, end, endDay));

    expect(restaurant.hoursLabelToday).toBe(label);
    expect(restaurant.carryoutHoursLabel).toHaveLength(7);
    // The week starts on Sunday, so positions 1 and 2 are Monday and Tuesday.
    expect(restaurant.carryoutHoursLabel!.slice(1, 3)).toEqual([
      { day: 'Monday', hours: 'Closed' },
      { day: 'Tuesday', hours: label },
    ]);
  });

  it.each([null, undefined])('if the UTC offset is %s, hours are shown in local time', (none) => {
    const utcoffset = none as unknown as number;
    const ranges = [openOn(10, '07:00', '14:30')];
    const calendars = { calendar: [{ type: 'business' as const, ranges }] };
    const { carryoutHoursLabel } = aRestaurant({ utcoffset, calendars });
    expect(carryoutHoursLabel![2]).toEqual({ day: 'Tuesday', hours: '7:00 AM to 2:30 PM' });
  });

  it('a holiday shows as closed, even if the same weekday is open in other weeks', () => {
    const ranges = [9, 11, 12, 13, 14, 15, 17].map((day) => openOn(day, '07:00', '14:30'));
    const hours = () => withHours(...ranges).carryoutHoursLabel!.map((label) => label.hours);
    const usual = '7:00 AM to 2:30 PM';

    // Seen from Tuesday the 10th, the list covers the 10th to the 16th. Those two days have no
    // hours, and as the calendar goes on to the 17th, they count as closed, even though Monday the
    // 9th is open.
    expect(hours()).toEqual([usual, 'Closed', 'Closed', usual, usual, usual, usual]);
    // The calendar ends before next Monday and Tuesday.
    at(16, 9);
    // `hours` reads this array on each call, so the next restaurant is built without the 17th.
    ranges.pop();
    // No day from the 16th on has hours now, so the labels match the week before: Monday the 9th
    // was open, but Tuesday the 10th wasn't.
    expect(hours()).toEqual([usual, usual, 'Closed', usual, usual, usual, usual]);
  });

  it('hours from other sources are hidden', () => {
    const restaurant = aRestaurant({
      calendars: { calendar: [] },
      cuvel: { calendars_source: 'manual' },
    });

    expect(restaurant.hoursLabelToday).toBe('');
  });

  it('a restaurant that closes after midnight is still open then', () => {
    at(11, 1);
    const restaurant = withHours(
      openOn(10, '17:00', '02:00', 11),
      openOn(11, '17:00', '02:00', 12),
    );

    // 1:00 on the 11th belongs to the range that began on the 10th and lasts until 2:00. At 3:00
    // that one is over, and the next starts at 17:00.
    expect(restaurant.getHoursForToday()).toMatchObject({ hasHoursToday: true, openNow: true });
    at(11, 3);
    expect(restaurant.isOpenForBusiness()).toBe(false);
  });

  it('a day without times shows as closed', () => {
    const closed = { weekday: 'Tue', start: null, end: null };
    // `Calendar` drops ranges without times, which leaves no range that could cover a moment. The
    // calendars are a plain list here, without the `calendar` wrapper used elsewhere.
    const restaurant = aRestaurant({ calendars: [{ type: 'business', ranges: [closed] }] });

    expect(restaurant.isOpenForBusiness()).toBe(false);
    expect(restaurant.getBusinessHours()?.covers(dayjs())).toBe(false);
    expect(restaurant.hoursLabelToday).toBe('Closed');
  });

  it('without hours, a restaurant is neither open nor closed', () => {
    // Undefined means that the hours are unknown, so callers must tell it apart from false.
    expect(aRestaurant({ calendars: null }).isOpenForBusiness()).toBeUndefined();
  });

  it('a restaurant opens again after a break', () => {
    const restaurant = withHours(openOn(10, '07:00', '11:00'), openOn(10, '17:00', '21:00'));
    const openAt = (hour: number) => {
      at(10, hour);
      return restaurant.isOpenForBusiness();
    };

    // 10:00 and 18:00 lie within the ranges, 12:00 between them and 22:00 after both. The clock
    // then stays at 22:00, and the labels below still list both ranges of the day.
    expect([10, 12, 18, 22].map(openAt)).toEqual([true, false, true, false]);
    const label = '7:00 AM to 11:00 AM, 5:00 PM to 9:00 PM';
    expect(restaurant.hoursLabelToday).toBe(label);
    expect(restaurant.carryoutHoursLabel![2]).toEqual({ day: 'Tuesday', hours: label });
  });

  it('storing and restoring a restaurant keeps its hours', () => {
    // JSON turns the `Dayjs` times into strings, which the constructor has to read back as the
    // same hours.
    const stored = JSON.stringify(withHours(openOn(10, '07:00', '14:30')));

    const restored = new Restaurant(JSON.parse(stored) as RestaurantData);

    expect(restored.hoursLabelToday).toBe('7:00 AM to 2:30 PM');
  });

  it('an unavailable restaurant takes no orders and shows our own message', () => {
    const availabilitymessage =
      'Online ordering is unavailable at this time. Please use the location finder to try another location nearby.';

    const restaurant = aRestaurant({ isavailable: false, availabilitymessage });

    expect(restaurant.canOrder()).toBe(false);
    expect(restaurant.supportsonlineordering).toBe(false);
    // Checks only that the text was replaced, so our wording can change without breaking the test.
    expect(restaurant.availabilitymessage).not.toBe(availabilitymessage);
    expect(aRestaurant({ availabilitymessage: '' }).availabilitymessage).toBeNull();
  });

  it('delivery is listed last and only if requested', () => {
    const restaurant = aRestaurant({ supportsdispatch: true, supportscurbside: true });

    // `toEqual` also compares the order of a list, so a new mode must not move these.
    expect(restaurant.getSupportedHandoffModes(false)).toEqual(['pickup', 'curbside']);
    expect(restaurant.getSupportedHandoffModes(true)).toEqual(['pickup', 'curbside', 'delivery']);
  });
});
