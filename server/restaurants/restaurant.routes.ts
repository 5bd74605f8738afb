/*
 * Serves the restaurants as lists, by distance and by key, along with their calendars and
 * disclaimers. Routes that return restaurants send each through the local `show`, which adds the
 * caller's origin and the requested calendar days to what `platform.restaurants` needs. The routes
 * read `platform.restaurants` on each request, because a reset replaces it.
 */
import { type Static, Type } from 'typebox';
import { DAY, parseTime } from '../platform/local-time.ts';
import { originOf } from '../platform/origin.ts';
import { PlatformError } from '../platform/platform-error.ts';
import type { Platform } from '../platform/platform.ts';
import type { Server } from '../platform/server.ts';
import { disclaimers } from './disclaimers.ts';
import { milesBetween } from './distance.ts';
import type { CalendarPeriod, StoredRestaurant } from './restaurants.ts';

const PeriodQuery = Type.Object({
  cuvel_calendars_from: Type.Optional(Type.String()),
  cuvel_calendars_to: Type.Optional(Type.String()),
});
/**
 * Includes the period's fields, because `show` reads them from the query of any request that it
 * gets.
 */
const NearQuery = Type.Object({
  ...PeriodQuery.properties,
  lat: Type.Number(),
  long: Type.Number(),
  radius: Type.Optional(Type.Number()),
  limit: Type.Optional(Type.Integer({ minimum: 1 })),
  cuvel_exclude_extref: Type.Optional(Type.String()),
});
const CalendarQuery = Type.Object({ from: Type.String(), to: Type.String() });
const ById = Type.Object({ id: Type.Integer() });
const ByKey = Type.Object({ key: Type.String() });

type Caller = Parameters<typeof originOf>[0] & { query: Static<typeof PeriodQuery> };

export function restaurantRoutes(server: Server, platform: Platform): void {
  // `distance` stays undefined except for the search by position, the only route that measures it.
  const show = (restaurant: StoredRestaurant, caller: Caller, distance?: number) =>
    platform.restaurants.show(restaurant, {
      origin: originOf(caller),
      period: parsePeriod(caller.query.cuvel_calendars_from, caller.query.cuvel_calendars_to),
      distance,
    });

  server.get('/stores/near', { schema: { querystring: NearQuery } }, async (request) => {
    const { lat, long, radius = 20, limit = 6, cuvel_exclude_extref = '' } = request.query;
    const here = { latitude: lat, longitude: long };
    // "101,102" excludes both restaurants. This happens before the limit applies, so excluded ones
    // don't use up places in the result.
    const excluded = cuvel_exclude_extref.split(',');
    // The order of the steps matters: sorting must precede the cut, or `limit` would keep the
    // first restaurants of the table and not the nearest. A restaurant exactly at the radius is
    // included.
    const near = platform.restaurants.all
      .filter(({ extref }) => !excluded.includes(extref))
      .map((restaurant) => ({ restaurant, distance: milesBetween(here, restaurant) }))
      .filter(({ distance }) => distance <= radius)
      .sort((one, other) => one.distance - other.distance)
      .slice(0, limit);
    const shown = near.map(({ restaurant, distance }) => show(restaurant, request, distance));
    // Without a match the caller gets null, not an empty list.
    return { restaurants: shown.length ? shown : null };
  });

  server.get('/stores', { schema: { querystring: PeriodQuery } }, async (request) => ({
    restaurants: platform.restaurants.all.map((restaurant) => show(restaurant, request)),
  }));

  const byKey = { schema: { params: ByKey, querystring: PeriodQuery } };

  server.get('/stores/by-id-ref-or-slug/:key', byKey, async (request) =>
    show(platform.restaurants.find(request.params.key), request),
  );

  server.get('/stores/byslug/:key', byKey, async (request) => {
    const restaurant = platform.restaurants.find(request.params.key);
    // `find` takes other keys than slugs too, so this comparison keeps an id from working here.
    if (restaurant.slug !== request.params.key) throw platform.restaurants.unknown();
    return show(restaurant, request);
  });

  server.get('/stores/byref/:key', byKey, async (request) => {
    // Compares extrefs only, and an unknown one isn't an error: the response is a normal one with
    // null.
    const restaurant = platform.restaurants.all.find(({ extref }) => extref === request.params.key);
    return restaurant ? show(restaurant, request) : { restaurants: null };
  });

  server.get(
    '/olo/restaurants/:id/calendars',
    { schema: { params: ById, querystring: CalendarQuery } },
    async ({ params, query }) => ({
      calendar: platform.restaurants.calendars(
        platform.restaurants.find(params.id),
        parsePeriod(query.from, query.to),
      ),
    }),
  );

  server.get('/olo/restaurants/:id/disclaimers', { schema: { params: ById } }, async (request) => {
    // The result isn't used, since the disclaimers are the same for each restaurant.
    platform.restaurants.find(request.params.id);
    return { imagepath: `${originOf(request)}/images/`, disclaimers };
  });
}

/** Returns undefined if the caller requests no days. */
function parsePeriod(first?: string, last?: string): CalendarPeriod | undefined {
  // One day alone counts as no period.
  if (!first || !last) return undefined;
  const period = { from: parseTime(first), to: parseTime(last) };
  // Negated on purpose: a comparison with NaN is false, so a day that parses to NaN is rejected,
  // while `>` would let it through. Exactly 31 days pass.
  if (!(period.to - period.from <= 31 * DAY)) {
    throw new PlatformError(400, 'Name the days as 20260310, at most a month apart.');
  }
  return period;
}
