import { originOf } from '../platform/origin.ts';
import type { Server } from '../platform/server.ts';
import { mapStyle } from './map-style.ts';
import { drawTown } from './town.ts';

/** Serves the map of the invented town, which the restaurant finder shows. */
export function mapRoutes(server: Server): void {
  let town: string | undefined;

  server.get('/outside/map/style.json', async (request) =>
    mapStyle(`${originOf(request)}/outside/map/town.geojson`),
  );

  server.get('/outside/map/town.geojson', async (_request, reply) => {
    town ??= JSON.stringify(drawTown());
    return reply.type('application/geo+json').header('cache-control', 'max-age=3600').send(town);
  });
}
