import { BrowserContext, expect, Locator, Page, test as base } from '@playwright/test';
import type { AddressInfo } from 'node:net';
import { buildServer } from '../../server/app.ts';
import { Platform } from '../../server/platform/platform.ts';
import { serve } from '../../tools/serve.mjs';
import type { Place } from './finger.ts';
import { NativeRequest, PhoneSystem, PlayedPhone, sendNatively } from './phone.ts';
import { storeSession } from './stored-session.ts';

export { expect };

/** The URL of the platform in the local build. */
export const builtIn = 'http://localhost:4100';

/** Tuesday, 9 AM in Quillhaven. */
export const now = Date.parse('2026-03-10T14:00:00Z');

/** The id of a user of the local platform. */
export const dana = 'us-0001';

interface Worker {
  platform: Platform;
  platformAddress: string;
  appAddress: string;
}

interface Test {
  /**
   * The visible page. Previous pages stay in the DOM below it, with all their text. The tab bar and
   * modals aren't part of it.
   */
  topPage: Locator;
  /** Grants location access, with a position in the middle of Quillhaven. */
  allowLocation: () => Promise<void>;
  /** Stores a session, so that the app starts signed in. */
  signInAs: (userId: string) => Promise<void>;
  /**
   * Simulates the installed app on a phone. `test.use({ phoneSystem: 'ios' })` selects the system.
   */
  phone: PlayedPhone;
  phoneSystem: PhoneSystem;
  context: BrowserContext;
}

/**
 * Each worker has its own platform server and copy of the app. Each test starts with fresh data.
 */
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
    test.skip(project.name !== 'phone', 'The installed app only runs on phones.');
    const phone = await PlayedPhone.around(page, phoneSystem);
    phone.answer('CapacitorHttp', 'request', async ({ url, ...request }: NativeRequest) => {
      const sent = { ...request, url: url.replace(builtIn, platformAddress) };
      const response = await sendNatively(sent);
      return { ...response, url: response.url.replace(platformAddress, builtIn) };
    });
    await use(phone);
  },
});

export function topPageOf(page: Page): Locator {
  return page
    .locator('ion-router-outlet > .ion-page:not(.ion-page-hidden, .ion-page-invisible)')
    .last();
}

/** Adds a product from the visible menu to the bag, through its modal. */
export async function addDish(page: Page, dish: string): Promise<void> {
  await topPageOf(page)
    .getByRole('button', { name: `Order now ${dish}` })
    .click();
  await page.getByRole('button', { name: 'Add to Bag' }).click();
}

/** Fills in a new card at checkout. The payment provider's fields are in frames. */
export async function fillInCard(checkout: Locator): Promise<void> {
  const fieldOf = (name: string) =>
    checkout.locator(`[data-field=${name}] iframe`).contentFrame().getByRole('textbox');
  await fieldOf('number').fill('4111 1111 1111 1111');
  const expiry = checkout.getByLabel('Expiration date');
  await ((await expiry.isVisible()) ? expiry : fieldOf('expiry')).fill('05/29');
  await fieldOf('cvv').fill('123');
  await checkout.getByLabel('Zip').fill('60991');
}

/** Returns the middle of an element, once it can be tapped. */
export async function middleOf(target: Locator): Promise<Place> {
  await target.click({ trial: true });
  const { x, y, width, height } = (await target.boundingBox())!;
  return { x: x + width / 2, y: y + height / 2 };
}

/** Taps a button, then the same place again and again, whatever is there. */
export async function tapRepeatedly(page: Page, button: Locator): Promise<void> {
  const { x, y } = await middleOf(button);
  // Taps from inside the page, because taps from Playwright are late on a busy machine.
  await page.evaluate(
    ([clientX, clientY]) =>
      setInterval(() => {
        const tap = { clientX, clientY, bubbles: true };
        const hit = document.elementFromPoint(clientX, clientY)!;
        hit.dispatchEvent(new PointerEvent('pointerdown', tap));
        hit.dispatchEvent(new MouseEvent('click', tap));
      }, 200),
    [x, y] as const,
  );
}

/** Taps something just after a new release has removed the scripts of the open app. */
export async function tapAfterNewRelease(target: Locator): Promise<void> {
  await target.evaluate((element: HTMLElement) => {
    window.fetch = async (url) =>
      url === '/' ? new Response('<script src="main-next.js">') : new Response('', { status: 404 });
    // Clicks after a delay, so that this call ends before the page reloads.
    setTimeout(() => element.click());
  });
}

/** Switches from one tab to another, and waits until the saved state has arrived there. */
export async function turn(from: Page, to: Page): Promise<void> {
  // One call, because the event can reload the tab.
  const last = await from.evaluate(() => {
    // Playwright's tabs never become hidden, so the event has to be sent.
    document.dispatchEvent(new Event('visibilitychange'));
    return Number(JSON.parse(localStorage['reduxStore'])['saves']);
  });
  // Unlike `evaluate()`, this continues if the tab reloads meanwhile.
  await to.waitForFunction(
    (count) => Number(JSON.parse(localStorage['reduxStore'])['saves']) >= count,
    last,
  );
}

/** Moves the device clock forward while the app is closed. */
export async function setClockAhead(page: Page, platform: Platform, hours: number): Promise<void> {
  await page.goto('/assets/svgs/non-sprite-icons/menu/eggs.svg');
  platform.clock.set(platform.clock.now() + 60_000);
  const ahead = platform.clock.now() + hours * 60 * 60 * 1000 - Date.now();
  await page.evaluate((stored) => localStorage.setItem('cv_clock_ahead', stored), `${ahead}`);
  // Otherwise, the local build would use the platform's time.
  await page.route('**/dev/clock', (route) => route.abort());
}
