import type { Server } from './server.ts';

const answers: Record<string, unknown> = {
  '/countries': [],
  '/olo/migration': {},
  '/:brand/events/:restaurantId': { results: [] },
};

/** Services that have nothing to tell on this machine, but must answer. */
export function quietRoutes(server: Server): void {
  for (const [path, answer] of Object.entries(answers)) server.get(path, async () => answer);
}
