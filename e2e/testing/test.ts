import { BrowserContext, expect, Locator, Page, test as base } from '@playwright/test';
import type { AddressInfo } from 'node:net';
import { buildServer } from '../../server/app.ts';
import { Platform } from '../../server/platform/platform.ts';
import { serve } from '../../tools/serve.mjs';
import { NativeRequest, PhoneSystem, PlayedPhone, sendNatively } from './phone.ts';
import { storeSession } from './stored-session.ts';

export { expect };

/** The address under which the local build looks for the platform. */
const builtIn = 'http://localhost:4100';

/** A Tuesday, nine o'clock in the morning in Quillhaven. */
const now = Date.parse('2026-03-10T14:00:00Z');

/** The ids of people that the platform knows. */
export const dana = 'us-0001';

interface Worker {
  platform: Platform;
  platformAddress: string;
  appAddress: string;
}

interface Test {
  /**
   * The page on top; those that the guest came through stay alive under it, with all their texts.
   * The bar and the windows lie outside of it.
   */
  topPage: Locator;
  /** Puts the guest into the middle of Quillhaven, on a device that tells the app so. */
  allowLocation: () => Promise<void>;
  /** Opens the app as somebody who has signed in on this device before. */
  signInAs: (userId: string) => Promise<void>;
  /** Who asks for it has the app installed on a phone: `test.use({ phoneSystem: 'ios' })` names which. */
  phone: PlayedPhone;
  phoneSystem: PhoneSystem;
  context: BrowserContext;
}

/** Each worker has a platform server and a copy of the app of its own; each test starts afresh. */
export const test = base.extend<Test, Worker>({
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
  context: async ({ context, platform, platformAddress }, use) => {
    platform.reset(now);
    await context.route(`${builtIn}/**`, (route) =>
      route.continue({ url: route.request().url().replace(builtIn, platformAddress) }),
    );
    await use(context);
  },
  topPage: ({ page }, use) => use(topPageOf(page)),
  allowLocation: ({ context }, use) =>
    use(async () => {
      await context.grantPermissions(['geolocation']);
      await context.setGeolocation({ latitude: 40.4, longitude: -87.6 });
    }),
  signInAs: ({ context, platform }, use) =>
    use((userId) => storeSession(context, platform, userId)),
  phoneSystem: ['android', { option: true }],
  phone: async ({ page, phoneSystem, platformAddress }, use, { project }) => {
    test.skip(project.name !== 'phone', 'Nobody installs it on a desktop.');
    const phone = await PlayedPhone.around(page, phoneSystem);
    phone.answer('CapacitorHttp', 'request', ({ url, ...request }: NativeRequest) =>
      sendNatively({ ...request, url: url.replace(builtIn, platformAddress) }),
    );
    await use(phone);
  },
});

export function topPageOf(page: Page): Locator {
  return page
    .locator('ion-router-outlet > .ion-page:not(.ion-page-hidden, .ion-page-invisible)')
    .last();
}

/** From the menu on top, by the window of the dish. */
export async function addDish(page: Page, dish: string): Promise<void> {
  await topPageOf(page)
    .getByRole('button', { name: `Order now ${dish}` })
    .click();
  await page.getByRole('button', { name: 'Add to Bag' }).click();
}

/** The guest goes from one window to another, which knows by then what the first one has saved. */
export async function turn(from: Page, to: Page): Promise<void> {
  // A tab that a test controls never hears that it is left.
  await from.evaluate(() => document.dispatchEvent(new Event('visibilitychange')));
  const saved = () => JSON.parse(localStorage['reduxStore'])['saves'] as string;
  const last = Number(await from.evaluate(saved));
  await expect.poll(async () => Number(await to.evaluate(saved))).toBeGreaterThanOrEqual(last);
}

/** While the app is closed, the clock of the device goes ahead. */
export async function setClockAhead(page: Page, platform: Platform, hours: number): Promise<void> {
  await page.goto('/assets/svgs/non-sprite-icons/menu/eggs.svg');
  platform.clock.set(platform.clock.now() + 60_000);
  const ahead = platform.clock.now() + hours * 60 * 60 * 1000 - Date.now();
  await page.evaluate((stored) => localStorage.setItem('cv_clock_ahead', stored), `${ahead}`);
  // Else the local build would begin with the platform's time.
  await page.route('**/dev/clock', (route) => route.abort());
}
