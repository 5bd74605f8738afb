import { Type } from 'typebox';
import type { Platform } from '../platform/platform.ts';
import type { Server } from '../platform/server.ts';

/** States and cities that have a restaurant. */
export function regionRoutes(server: Server, platform: Platform): void {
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
}

function unique(texts: string[]): string[] {
  return [...new Set(texts)];
}
