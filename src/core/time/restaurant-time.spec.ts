import { clock } from './clock';
import { dayjs } from './dayjs';
import { parseOloDate, readRestaurantTime, restaurantNow } from './restaurant-time';

describe('restaurant time', () => {
  const zone = process.env['TZ'];

  afterEach(() => {
    if (zone) process.env['TZ'] = zone;
    else delete process.env['TZ'];
    clock.reset();
  });

  it('follows the one clock, which runs on after it was set', () => {
    clock.set(Date.UTC(2026, 2, 10, 14, 0));

    expect(restaurantNow(-5).format('YYYYMMDD HH:mm')).toBe('20260310 09:00');
    expect(dayjs().isSame(dayjs(clock.now()), 'second')).toBe(true);
  });

  it.each([
    { value: '20241219 14:30', offset: -5, shown: '2024-12-19T14:30:00-05:00' },
    { value: '20241219 14:30', offset: 0, shown: '2024-12-19T14:30:00+00:00' },
    { value: '2024-12-19T19:30:00.000Z', offset: -5, shown: '2024-12-19T14:30:00-05:00' },
    { value: '2024-12-19T14:30:00.000-05:00', offset: -5, shown: '2024-12-19T14:30:00-05:00' },
    { value: dayjs.utc('2024-12-19T19:30:00'), offset: 3, shown: '2024-12-19T22:30:00+03:00' },
    { value: 'soon', offset: -5, shown: '2026-03-10T09:00:00-05:00' },
  ])('reads $value at offset $offset', ({ value, offset, shown }) => {
    clock.set(Date.UTC(2026, 2, 10, 14, 0));

    expect(readRestaurantTime(value, offset).format()).toBe(shown);
  });

  // A device in Chicago, over the night in which its clock skips from 02:00 to 03:00.
  it('does not mind the device changing to summer time', () => {
    process.env['TZ'] = 'America/Chicago';
    const saturday = readRestaurantTime('20260307 02:30', -6);

    const sunday = saturday.add(1, 'day');

    expect(sunday.format()).toBe('2026-03-08T02:30:00-06:00');
    expect(sunday.toISOString()).toBe('2026-03-08T08:30:00.000Z');
    expect(sunday.startOf('day').toISOString()).toBe('2026-03-08T06:00:00.000Z');
    expect(sunday.endOf('hour').format('HH:mm:ss')).toBe('02:59:59');
    expect(sunday.hour(10).diff(saturday, 'minute')).toBe(32 * 60);
    expect(dayjs(sunday).isSame('2026-03-08T08:30:00.000Z')).toBe(true);
  });

  it.each([
    { value: '20241219 14:30', offset: -5, text: '2024-12-19T14:30:00-0500' },
    { value: '20241219 14:30', offset: 0, text: '2024-12-19T14:30:00-0000' },
    {
      value: readRestaurantTime('20241219 14:30', -5),
      offset: 3,
      text: '2024-12-19T14:30:00+0300',
    },
    { value: '2024-12-19T14:30:00.000Z', offset: -5, text: '2024-12-19T14:30:00.000Z' },
    { value: '2024-12-19T14:30:07.000Z', offset: -5, text: undefined },
  ])('writes $value at offset $offset as $text', ({ value, offset, text }) => {
    expect(parseOloDate(value, offset)).toBe(text);
  });
});
