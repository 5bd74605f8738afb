import type { Platform } from '../platform/platform.ts';
import type { Server } from '../platform/server.ts';

/** Receives the errors that the app reports. */
export function logRoutes(server: Server, platform: Platform): void {
  server.post('/webhook/log', async ({ body }) => {
    platform.journal.addLog(body ?? {});
    return {};
  });
}
