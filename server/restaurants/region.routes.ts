/*
 * Derives the lists of states and cities from the restaurants themselves, so a new restaurant
 * appears without a change here. The routes start from the same filtered list, which leaves out
 * restaurants hidden from search. The city page's pattern fits other paths with two segments too,
 * but Fastify prefers static segments to parameters.
 */
import { Type } from 'typebox';
import { PlatformError } from '../platform/platform-error.ts';
import type { Platform } from '../platform/platform.ts';
import type { Server } from '../platform/server.ts';

/** The states and cities that have a restaurant. */
export function regionRoutes(server: Server, platform: Platform): void {
  // A function and not a constant, because `platform.reset()` replaces `restaurants`.
  const visible = () => platform.restaurants.all.filter(({ hideFromSearch }) => !hideFromSearch);

  server.get('/extras/restaurant/summary/state', async () => ({
    data: unique(visible().map(({ state }) => state)).map((name) => ({ name })),
  }));

  server.get(
    '/extras/restaurant/summary/state/cities/:state',
    { schema: { params: Type.Object({ state: Type.String() }) } },
    async ({ params }) => {
      const here = visible().filter(({ state }) => state === params.state);
      return [{ cities: unique(here.map(({ city }) => city)) }];
    },
  );

  // The restaurants on a city's page, such as "/il/east-quillhaven".
  server.get(
    '/:state/:city',
    { schema: { params: Type.Object({ state: Type.String(), city: Type.String() }) } },
    async ({ params, url }) => {
      const restaurants = visible()
        .filter(({ state, city }) => {
          // Builds the path from the data: "IN" and "East Quillhaven" become "in/east-quillhaven".
          const page = `${state}/${city}`.toLowerCase().replaceAll(' ', '-');
          return page === `${params.state}/${params.city}`;
        })
        .map(({ id }) => ({ id }));
      if (!restaurants.length) throw new PlatformError(404, `There is nothing at ${url}.`);
      return { data: [{ restaurants }] };
    },
  );
}

/**
 * A Set keeps the order of first appearance, so the lists follow the order of the restaurants.
 */
function unique(texts: string[]): string[] {
  return [...new Set(texts)];
}
