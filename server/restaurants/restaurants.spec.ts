/*
 * Tests the restaurant rules and the HTTP routes that expose them against the seeded restaurant
 * table. Opening hours and offsets are checked directly on `platform.restaurants`, while searches
 * and lookups go through a server in memory. `platformAt` sets the clock first, because UTC
 * offsets and closures for today depend on it. The last test passes altered copies of the table to
 * `checkRestaurants` and expects the message to name the entry.
 */
import { describe, expect, it } from 'vitest';
import { buildServer } from '../app.ts';
import { parseTime } from '../platform/local-time.ts';
import { Platform } from '../platform/platform.ts';
import { checkRestaurants } from './check-restaurants.ts';
import { restaurantTable } from './restaurant-table.ts';
import type { Restaurant } from './restaurant.ts';

/** Starts on a Tuesday at 9:00 in Quillhaven, during daylight saving time. */
function platformAt(now = '2026-03-10T14:00:00Z'): Platform {
  const platform = new Platform();
  platform.clock.set(Date.parse(now));
  return platform;
}

describe('opening hours', () => {
  it.each([
    { key: 'market-street', time: '20260310 06:59', open: false },
    { key: 'market-street', time: '20260310 07:00', open: true },
    { key: 'market-street', time: '20260310 14:30', open: true },
    { key: 'market-street', time: '20260310 14:31', open: false },
    // Always closed today.
    { key: 'lantern-hill', time: '20260310 10:00', open: false },
    { key: 'lantern-hill', time: '20260311 10:00', open: true },
    // Open past midnight, and 24 hours on Saturday.
    { key: 'statehouse-road', time: '20260310 16:59', open: false },
    { key: 'statehouse-road', time: '20260311 00:45', open: true },
    { key: 'statehouse-road', time: '20260311 01:01', open: false },
    { key: 'statehouse-road', time: '20260314 04:00', open: true },
  ])('$key at $time: $open', ({ key, time, open }) => {
    // The clock stays on 10 March while `time` varies, so `closedToday` shuts `lantern-hill` on
    // the 10th but not on the 11th. At 00:45 on the 11th, `statehouse-road` is open through the
    // range that began on the 10th, which `isOpenAt` finds by checking the previous day too.
    const { restaurants } = platformAt();
    expect(restaurants.isOpen(restaurants.find(key), 'pickup', parseTime(time))).toBe(open);
  });

  it.each([
    { now: '2026-03-10T14:00:00Z', central: -5, eastern: -4 },
    { now: '2026-12-31T23:30:00Z', central: -6, eastern: -5 },
  ])('use the time zone of the restaurant: $now', ({ now, central, eastern }) => {
    const { restaurants } = platformAt(now);
    expect(restaurants.utcOffset(restaurants.find(7001))).toBe(central);
    expect(restaurants.utcOffset(restaurants.find(7006))).toBe(eastern);
  });
});

describe('finding restaurants', () => {
  const send = async (url: string) => {
    const answer = await buildServer(platformAt()).inject(url);
    return { status: answer.statusCode, body: answer.json() };
  };

  it('returns the nearest first and omits excluded ones', async () => {
    const near = '/api/stores/near?radius=30&limit=6&cuvel_exclude_extref=999';
    // The optional chaining passes on a missing `restaurants`, which the last expectation below
    // relies on.
    const refs = async (place: string) =>
      (await send(near + place)).body.restaurants?.map(({ extref }: Restaurant) => extref);

    // `toEqual` also checks the order, which follows distance and not `extref`: 105 comes before
    // 103.
    expect(await refs('&lat=40.4&long=-87.6')).toEqual(['101', '102', '105', '103', '104', '106']);
    expect(await refs('&lat=40.305&long=-87.74')).toContain('108');
    // This point lies 0.8 degrees farther north than the first, about 89 km or 55 miles. Nothing
    // is within the radius of 30, and the answer then has no `restaurants` at all.
    expect(await refs('&lat=41.2&long=-87.6')).toBeUndefined();
  });

  it('returns the opening hours of the requested days', async () => {
    const window = 'cuvel=calendars&cuvel_calendars_from=20260313&cuvel_calendars_to=20260314';
    const { body } = await send(`/api/stores/byref/106?${window}`);

    const [business] = body.calendars.calendar;
    // Both days of the period are included. Friday's range runs into Saturday and stays separate
    // from Saturday's own, although they overlap from 00:00 to 01:00.
    expect(business.ranges).toEqual([
      { start: '20260313 17:00', end: '20260314 01:00', weekday: 'Fri' },
      { start: '20260314 00:00', end: '20260315 00:00', weekday: 'Sat' },
    ]);
  });

  it.each([
    { url: '/api/stores/by-id-ref-or-slug/7002', status: 200 },
    { url: '/api/stores/by-id-ref-or-slug/102', status: 200 },
    { url: '/api/stores/byslug/foundry-row', status: 200 },
    { url: '/api/stores/byslug/102', status: 404 },
    { url: '/api/stores/by-id-ref-or-slug/nowhere', status: 404 },
    { url: '/api/stores/near?lat=here&long=-87', status: 400 },
    { url: '/api/stores?cuvel_calendars_from=today&cuvel_calendars_to=20260310', status: 400 },
    { url: '/api/radar/search/autocomplete?query=storm', status: 500 },
  ])('$url: $status', async ({ url, status }) => {
    const answer = await send(url);
    expect(answer.status).toBe(status);
    // The id 7002, the `extref` 102 and the slug `foundry-row` name one restaurant, so one
    // expected id serves every successful row.
    if (status === 200) expect(answer.body.id).toBe(7002);
    else expect(answer.body.message).toBeTruthy();
  });
});

describe('the address search', () => {
  it.each([
    { query: 'query=12%20tai&layers=address', labels: ['12 Tailor St'] },
    { query: 'query=mill%20race', labels: ['3 Mill Race'] },
    { query: 'query=60994&layers=postalCode', labels: ['Quillhaven Airport'] },
    { query: 'query=harrow&layers=postalCode,locality', labels: ['Harrowby'] },
    { query: 'query=zzz', labels: [] },
  ])('$query', async ({ query, labels }) => {
    const answer = await buildServer().inject(`/api/radar/search/autocomplete?${query}`);
    expect(
      answer.json().addresses.map((hit: { addressLabel: string }) => hit.addressLabel),
    ).toEqual(labels);
  });
});

it.each([
  { mistake: { slug: 'foundry-row' }, message: 'another restaurant has the same slug' },
  {
    mistake: { house: { handoff: [], hours: { Mon: '7 to 3' } } },
    message: 'the hours "7 to 3" must read',
  },
])(
  'an error in the restaurant table is reported with its entry: $message',
  ({ mistake, message }) => {
    // Only the first entry is altered, so the message must contain its id and name. `toThrow` with
    // a string looks for a substring, which lets an expected message stop early, as `must read`
    // does.
    const [first, ...others] = restaurantTable as [(typeof restaurantTable)[0]];
    expect(() => checkRestaurants([{ ...first, ...mistake }, ...others])).toThrow(
      `7001 "Market Street": ${message}`,
    );
  },
);
