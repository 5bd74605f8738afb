/*
 * Checks that restaurant times and `dayjs()` follow the app's clock once it is set.
 */
import { clock } from './clock';
import { dayjs } from './dayjs';
import { restaurantNow } from './restaurant-time';

describe('restaurant time', () => {
  const zone = process.env['TZ'];

  afterEach(() => {
    if (zone) process.env['TZ'] = zone;
    else delete process.env['TZ'];
    clock.reset();
  });

  it('after setting the clock, restaurant times continue from there', () => {
    // Months count from 0, so this is March 10, 14:00 UTC, which is 09:00 at offset -5.
    clock.set(Date.UTC(2026, 2, 10, 14, 0));

    expect(restaurantNow(-5).format('YYYYMMDD HH:mm')).toBe('20260310 09:00');
    expect(dayjs().isSame(dayjs(clock.now()), 'second')).toBe(true);
  });
});
