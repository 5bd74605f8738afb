import { test as base } from '@playwright/test';
import type { AddressInfo } from 'node:net';
import { buildServer } from '../../server/app.ts';
import { Platform } from '../../server/platform/platform.ts';
import { serve } from '../../tools/serve.mjs';

/** The address under which the local build looks for the platform. */
const builtIn = 'http://localhost:4100';

interface Worker {
  platform: Platform;
  platformAddress: string;
  appAddress: string;
}

/** Each worker has a platform server and a copy of the app of its own; each test starts afresh. */
export const test = base.extend<object, Worker>({
  platform: [async ({}, use) => use(new Platform()), { scope: 'worker' }],
  platformAddress: [
    async ({ platform }, use) => {
      const server = buildServer(platform);
      await use(await server.listen({ port: 0, host: 'localhost' }));
      await server.close();
    },
    { scope: 'worker' },
  ],
  appAddress: [
    async ({}, use) => {
      const server = await serve('dist/local');
      await use(`http://localhost:${(server.address() as AddressInfo).port}`);
      server.close();
    },
    { scope: 'worker' },
  ],
  baseURL: ({ appAddress }, use) => use(appAddress),
  context: async ({ context, platformAddress }, use) => {
    await context.route(`${builtIn}/**`, (route) =>
      route.continue({ url: route.request().url().replace(builtIn, platformAddress) }),
    );
    await use(context);
  },
});

export { expect } from '@playwright/test';
