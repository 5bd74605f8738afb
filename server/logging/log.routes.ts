import type { Platform } from '../platform/platform.ts';
import type { Server } from '../platform/server.ts';

/** What the app reports when something went wrong on a guest's device. */
export function logRoutes(server: Server, platform: Platform): void {
  server.post('/webhook/log', async ({ body }) => {
    platform.journal.log(body ?? {});
    return {};
  });
}
