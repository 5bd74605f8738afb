import type { Locator, Page, Request, Route } from '@playwright/test';
import { addDish, dana, expect, test, turn } from './testing/test.ts';

/** What can happen to a request when the connection or the server fails. */
type Strike = (route: Route, timeOut: (request: Request) => Promise<void>, url: string) => unknown;
const faults: Record<string, Strike> = {
  hangs: (route, timeOut) => timeOut(route.request()),
  'is dropped': (route) => route.abort('connectionreset'),
  'returns 500': (route) => route.fulfill({ status: 500, json: {} }),
  'succeeds but loses its response': async (route, _, url) => {
    // The test may end before the response arrives.
    await route.fetch({ url }).catch(() => undefined);
    await route.abort('connectionreset');
  },
};

/**
 * Returns a function that moves the page's clock forward until a request has timed out. Before each
 * step, waits for the requests that don't hang, because they have timeouts, too.
 */
function timeOutsOf(page: Page): (request: Request) => Promise<void> {
  const pending = new Set<Request>();
  const hanging = new Set<Request>();
  let changed = 0;
  let step: Promise<void> | undefined;
  const end = (request: Request) => {
    pending.delete(request);
    hanging.delete(request);
    changed = Date.now();
  };
  page.on('request', (request) => pending.add(request));
  page.on('requestfinished', end);
  page.on('requestfailed', end);

  async function turnAhead(): Promise<void> {
    const isIdle = () => pending.size === hanging.size && Date.now() - changed > 100;
    await expect.poll(isIdle, { intervals: [50] }).toBe(true);
    await page.clock.fastForward(11_000);
    step = undefined;
  }
  return async (request) => {
    hanging.add(request);
    while (hanging.has(request)) await (step ??= turnAhead());
  };
}

/** Lets the first attempt of each API call of a page fail. */
async function strikeFirst(page: Page, strike: Strike, platformAddress: string): Promise<void> {
  const struck = new Set<string>();
  const timeOut = timeOutsOf(page);
  await page.route('**/api/**', (route) => {
    const { pathname, search } = new URL(route.request().url());
    const path = pathname.replace(/-[\da-f-]{36}/, '');
    // Each page repeats its requests, so their first attempts fail there, too.
    const call = [new URL(page.url()).pathname, route.request().method(), path].join(' ');
    if (struck.has(call)) return route.fallback();
    struck.add(call);
    return strike(route, timeOut, platformAddress + pathname + search);
  });
}

type Reach = (goal: Locator, act: () => Promise<void>) => Promise<void>;

/**
 * Returns a function that performs an action until its goal is visible. It reads each error message
 * and retries, as a patient guest would.
 */
function patientGuestOn(page: Page, topPage: Locator): Reach {
  const trouble = page
    .locator('app-generic-popup, [role=alert]:not(app-default-busy), ion-modal [role=status]')
    .and(page.locator(':visible:not([data-read])'));
  const okay = page.locator('app-generic-popup').getByRole('button').last();
  const again = topPage.getByRole('button', { name: /^(Refresh|Try again)$/i });

  async function reach(goal: Locator, act: () => Promise<void>): Promise<void> {
    await act();
    for (;;) {
      await expect(goal.or(trouble).or(again).first()).toBeVisible();
      const messages = await trouble.evaluateAll((all) =>
        all.map((one) => {
          one.setAttribute('data-read', '');
          return one.textContent;
        }),
      );
      if (!messages.length && (await goal.isVisible())) return;
      const offered = await again.filter({ visible: true }).allTextContents();
      if (messages.length)
        expect([...messages, ...offered].join()).toMatch(/try again|tap Place Order again/i);
      if (await okay.isVisible()) {
        await okay.click();
        await expect(okay).toBeHidden();
      }
      // The page may load by itself meanwhile.
      if (offered.length) await again.click({ timeout: 2000 }).catch(() => undefined);
      // Without a message, a notice disappeared before it could be read.
      else if (messages.length && !(await goal.isVisible())) await act();
    }
  }
  return reach;
}

// These tests don't depend on the screen width, so run them in one project only.
test.skip(({ hasTouch }) => !hasTouch);

// Requests in the background can still be waiting for their fault.
test.afterEach(({ page }) => page.unrouteAll({ behavior: 'ignoreErrors' }));

for (const [fault, strike] of Object.entries(faults)) {
  test(`a guest places exactly one order if the first try of each request ${fault}`, async ({
    page,
    topPage,
    allowLocation,
    platform,
    platformAddress,
  }) => {
    const before = platform.orders.count;
    await page.clock.install({ time: platform.clock.now() });
    await strikeFirst(page, strike, platformAddress);

    const reach = patientGuestOn(page, topPage);
    await allowLocation();
    const start = topPage
      .locator('app-custom-location-card', { hasText: 'Market Street' })
      .getByRole('button', { name: 'Start an Order' });
    await page.goto('/order');
    await reach(start, async () => undefined);
    const go = page.getByRole('button', { name: 'Continue' });
    await reach(go, () => start.click());
    const sides = topPage.getByRole('link', { name: 'Sides', exact: true }).last();
    await reach(sides, () => go.click());
    const bacon = topPage.getByRole('button', { name: 'Order now Bacon' });
    await reach(bacon, () => sides.click());
    const add = page.getByRole('button', { name: 'Add to Bag' });
    await reach(add, () => bacon.click());
    const bag = page.getByRole('link', { name: 'My Bag' });
    await reach(bag.filter({ hasText: '1' }), () => add.click());
    const checkout = topPage.getByRole('button', { name: /^Checkout/ });
    await reach(checkout, () => bag.click());
    const firstName = topPage.getByLabel('First Name');
    await reach(firstName, () => checkout.click());
    const cardNumber = topPage.getByLabel('Card Number');
    await reach(cardNumber, async () => {
      await firstName.fill('Eva');
      await topPage.getByLabel('Last Name').fill('Lee');
      await topPage.getByLabel('Email').fill('eva@example.com');
      await topPage.getByLabel('Phone').fill('2175550166');
    });
    await cardNumber.fill('4111 1111 1111 1111');
    await topPage.getByLabel('Expiration date').fill('05/29');
    await topPage.getByLabel('CVV').fill('123');
    await topPage.getByLabel('Zip').fill('60991');
    const place = topPage.getByRole('button', { name: 'Place Order' });
    await reach(topPage.getByRole('heading', { name: 'Thanks for your order, Eva' }), () =>
      place.click(),
    );
    expect(platform.orders.count).toBe(before + 1);
  });
}

for (const [fault, strike] of Object.entries(faults)) {
  test(`modifying an order restores its bag if the first try of each request ${fault}`, async ({
    page,
    topPage,
    signInAs,
    platform,
    platformAddress,
  }) => {
    await signInAs(dana);
    await page.clock.install({ time: platform.clock.now() });
    await strikeFirst(page, strike, platformAddress);
    const reach = patientGuestOn(page, topPage);

    await page.goto('/order/recents');
    const modify = topPage.getByRole('button', { name: 'Modify' });
    await reach(modify, async () => undefined);
    await reach(topPage.getByRole('button', { name: /^Checkout/ }), async () => {
      await modify.click();
      await page.getByRole('button', { name: 'Yes, I want to modify' }).click();
    });

    await expect(topPage.getByRole('heading', { name: 'Buttermilk Stack' })).toBeVisible();
    await expect(topPage).toContainText('Curbside');
    await expect(topPage).toContainText('9:45 AM');
    expect(platform.orders.find('or-dana-scheduled').canceled).toBe(true);
  });
}

test('a busy screen ends soon, even if the guest taps it', async ({
  page,
  topPage,
  allowLocation,
  platform,
}) => {
  await allowLocation();
  await page.clock.install({ time: platform.clock.now() });
  await page.goto('/order');
  const start = topPage.getByRole('button', { name: 'Start an Order' }).first();
  await start.waitFor();
  await page.route('**/api/**', () => undefined);

  const request = page.waitForRequest('**/baskets/create');
  await start.click();
  await request;
  for (let seconds = 0; seconds < 36; seconds += 6) {
    await page.mouse.click(100, 100);
    await page.clock.fastForward(6000);
  }
  await expect(page.getByText("We can't connect right now.")).toBeVisible({ timeout: 5000 });
  await expect(page.locator('app-default-busy')).toBeHidden();
});

test('a tab that fails to reload for a new bag shows an error and can retry', async ({
  page,
  topPage,
  context,
}) => {
  await page.clock.install();
  await page.goto('/location/market-street/menu/sides');
  await addDish(page, 'Bacon');
  await expect(page.getByText('Bacon has been added to your bag!')).toBeVisible();
  const other = await context.newPage();
  await other.goto('/location/old-mill/menu/sides');
  await addDish(other, 'Bacon');
  await other.getByRole('button', { name: 'Start a New Bag' }).click();
  await expect(other.getByText('Bacon has been added to your bag!')).toBeVisible();
  await turn(other, page);

  // A 204 response keeps the old page.
  await page.route('/location/market-street/menu/sides', (route) => route.fulfill({ status: 204 }));
  // Playwright's pages always have the focus, so the event has to be sent.
  await page.evaluate(() => dispatchEvent(new Event('focus')));
  await expect(page.locator('app-default-busy')).toBeVisible();
  await page.clock.fastForward(30_000);
  await expect(page.getByText('This page could not be loaded. Please try again.')).toBeVisible();
  await page.unroute('/location/market-street/menu/sides');
  await page.getByRole('button', { name: 'Try again' }).click();
  await page.getByRole('link', { name: 'My Bag' }).click();
  await expect(topPage.getByText('Old Mill').first()).toBeVisible();
});
