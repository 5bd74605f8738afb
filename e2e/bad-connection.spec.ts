/*
 * Drives orders through the app in a browser while its API calls fail, hang or answer late, and
 * checks that the guest gets exactly one order, the old bag back, or an error that offers a retry.
 * The tests install Playwright's clock in the page, so that long waits take little real time.
 * `fastClockOf` moves that clock on, `strikeFirst` spoils the first attempt of a call, and
 * `patientGuestOn` reads the app's messages and retries. The clock and the first routes have to be
 * in place before `goto`, or the first requests escape them.
 */
import type { Locator, Page, Request, Route } from '@playwright/test';
import { addDish, dana, expect, fillInCard, test, turn } from './testing/test.ts';

/** Waits until some seconds have passed for the page since a request was sent. */
type Wait = (request: Request, seconds: number) => Promise<void>;

/** What can happen to a request when the connection or the server fails. */
type Strike = (route: Route, wait: Wait, url: string) => unknown;
/**
 * The keys complete the test titles. Each strike has to settle its route in the end, because an
 * open request that isn't waiting stops the fast clock.
 */
const faults: Record<string, Strike> = {
  hangs: async (route, wait) => {
    // These are seconds of the page's clock, which gets there in steps of at most 10. An app that
    // gives up earlier by itself never sees the abort.
    await wait(route.request(), 30);
    await route.abort('timedout');
  },
  'is dropped': (route) => route.abort('connectionreset'),
  'returns 500': (route) => route.fulfill({ status: 500, json: {} }),
  'succeeds but loses its response': async (route, _, url) => {
    // The test may end before the response arrives.
    await route.fetch({ url }).catch(() => undefined);
    // The platform has done its work by now, but the page only sees a broken connection. An app
    // that simply repeats the call could order twice.
    await route.abort('connectionreset');
  },
};

/**
 * Moves the page's clock forward while all of its requests are waiting, so that slow responses don't
 * slow down the test. The steps are short, because a download that starts meanwhile has a timeout.
 */
function fastClockOf(page: Page): Wait {
  // `pending` holds the requests that have neither finished nor failed. `waiting` holds the ones
  // delayed on purpose, with the page second at which each may go on.
  const pending = new Set<Request>();
  const waiting = new Map<Request, number>();
  // `seconds` counts how far the page's clock was moved, while `lastChange` is real time in
  // milliseconds. The two must not be mixed.
  let [seconds, lastChange] = [0, 0];
  let step: Promise<void> | undefined;
  // Aborted requests come here through `requestfailed`. Without that they would stay in `pending`
  // and the clock would stand still.
  const finish = (request: Request) => {
    pending.delete(request);
    lastChange = Date.now();
  };
  page.on('request', (request) => pending.add(request));
  page.on('requestfinished', finish);
  page.on('requestfailed', finish);

  async function moveAhead(): Promise<void> {
    // The 100 real milliseconds give the page time to send a follow-up request after a response.
    // With no pending requests, `every` is true, so a wait whose request the page has canceled
    // still ends.
    const isIdle = () =>
      [...pending].every((one) => waiting.has(one)) && Date.now() - lastChange > 100;
    await expect.poll(isIdle, { intervals: [50], timeout: 60_000 }).toBe(true);
    // Stops at the earliest end, so no wait is overshot. With ends at 8 and 13, the clock goes
    // from 0 to 8, since 8 is less than 10, and then to 13.
    const next = Math.min(seconds + 10, ...waiting.values());
    await page.clock.fastForward((next - seconds) * 1000);
    [seconds, lastChange] = [next, Date.now()];
    // Has to happen before the promise resolves. A waiter with time left would otherwise await the
    // finished step again and again.
    step = undefined;
  }

  return async (request, duration) => {
    const end = seconds + duration;
    waiting.set(request, end);
    // Waits that overlap share one step. If each started its own, they would move the clock at the
    // same time and it would run ahead of `seconds`.
    while (seconds < end) await (step ??= moveAhead());
    // From here on the request counts as active, so the clock stands still until its answer or
    // failure reaches the page.
    waiting.delete(request);
  };
}

/** Lets the first attempt of each API call of a page fail. */
async function strikeFirst(page: Page, strike: Strike, platformAddress: string): Promise<void> {
  // Survives navigations, because the route belongs to the page object and not to the document.
  const struck = new Set<string>();
  const wait = fastClockOf(page);
  await page.route('**/api/**', (route) => {
    const { pathname, search } = new URL(route.request().url());
    // Cuts out a hyphen and the 36-character ID after it, so that a retry with a new ID is still
    // the same call. The query isn't part of the key either.
    const path = pathname.replace(/-[\da-f-]{36}/, '');
    // Each page repeats its requests, so their first attempts fail there, too.
    const call = [new URL(page.url()).pathname, route.request().method(), path].join(' ');
    // The second attempt goes on to routes registered earlier or to the network.
    if (struck.has(call)) return route.fallback();
    struck.add(call);
    return strike(route, wait, platformAddress + pathname + search);
  });
}

/**
 * Returns a function that performs an action until its goal is visible. It reads each error message
 * and retries, as a patient guest would.
 */
function patientGuestOn(page: Page, topPage: Locator) {
  // The loop below marks what it has read with `data-read`, so this locator only finds new
  // messages.
  const trouble = page
    .locator('app-generic-popup, [role=alert]:not(app-default-busy), ion-modal [role=status]')
    .and(page.locator(':visible:not([data-read])'));
  const okay = page.locator('app-generic-popup').getByRole('button').last();
  const again = topPage.getByRole('button', { name: /^(Refresh|Try again)$/i });

  // The action runs once, and again after a message that comes without a retry button. It must
  // therefore be repeatable from the screen where it failed.
  return async (goal: Locator, act: () => Promise<void>): Promise<void> => {
    await act();
    for (;;) {
      // On a busy machine, a flow that retries several requests takes longer than other steps.
      await expect(goal.or(trouble).or(again).first()).toBeVisible({ timeout: 35_000 });
      // Marks and reads in a single call inside the page, so a message can't disappear between the
      // two.
      const messages = await trouble.evaluateAll((all) =>
        all.map((one) => {
          one.setAttribute('data-read', '');
          return one.textContent;
        }),
      );
      // A message next to the goal is read and checked first. The next round then returns.
      if (!messages.length && (await goal.isVisible())) return;
      // The labels of visible buttons count as advice, too: an error beside "Try again" passes,
      // but one beside "Refresh" needs advice in its own text.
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
  };
}

/**
 * `fill` replaces what a field contains, so this can be repeated as an action. The first name
 * returns in the thanks that the first test waits for.
 */
async function fillInContact(topPage: Locator): Promise<void> {
  await topPage.getByLabel('First Name').fill('Eva');
  await topPage.getByLabel('Last Name').fill('Lee');
  await topPage.getByLabel('Email').fill('eva@example.com');
  await topPage.getByLabel('Phone').fill('2175550166');
}

// These tests don't depend on the screen width, so run them in one project only.
test.skip(({ hasTouch }) => !hasTouch);

// Requests in the background can still be waiting for their fault.
test.afterEach(async ({ context, page }) => {
  await context.unrouteAll({ behavior: 'ignoreErrors' });
  await page.unrouteAll({ behavior: 'ignoreErrors' });
});

for (const [fault, strike] of Object.entries(faults)) {
  test(`a guest places exactly one order if the first try of each request ${fault}`, async ({
    page,
    topPage,
    allowLocation,
    platform,
    platformAddress,
  }) => {
    const before = platform.orders.count;
    // The page has to start at the platform's time, so that both agree on the time of day.
    await page.clock.install({ time: platform.clock.now() });
    await strikeFirst(page, strike, platformAddress);

    const reach = patientGuestOn(page, topPage);
    await allowLocation();
    const start = topPage
      .locator('app-custom-location-card', { hasText: 'Market Street' })
      .getByRole('button', { name: 'Start an Order' });
    await page.goto('/order');
    // Opening the page was the action, so there is nothing to repeat. Only a retry button can help
    // here.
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
    // The link is there before, so only its count shows that the dish arrived. A dish added twice
    // would show 2 and never match.
    await reach(bag.filter({ hasText: '1' }), () => add.click());
    const checkout = topPage.getByRole('button', { name: /^Checkout/ });
    await reach(checkout, () => bag.click());
    await reach(topPage.getByLabel('First Name'), () => checkout.click());
    await reach(topPage.getByTitle('Credit card'), () => fillInContact(topPage));
    await fillInCard(topPage);
    const place = topPage.getByRole('button', { name: 'Place Order' });
    await reach(topPage.getByText('Thanks for your order, Eva'), () => place.click());
    // Compares with the count from before, so orders that already exist don't matter. A retry
    // after a lost response must not add a second one.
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
    // Both taps belong to one action, because a retry has to begin with Modify again.
    await reach(topPage.getByRole('button', { name: /^Checkout/ }), async () => {
      await modify.click();
      const yes = page.getByRole('button', { name: 'Yes, I want to modify' });
      await yes.click();
      await expect(yes).toBeHidden();
    });

    await expect(topPage.getByRole('heading', { name: 'Buttermilk Stack' })).toBeVisible();
    await expect(topPage).toContainText('Curbside');
    await expect(topPage).toContainText('9:45 AM');
    // The bag replaces the old order. If that were still active, the guest would have both.
    expect(platform.orders.find('or-dana-scheduled').canceled).toBe(true);
  });
}

// Without `start`, the guest types an address instead of tapping a button that begins the order.
for (const { who, handoff, start } of [
  { who: 'guest', handoff: 'pickup', start: 'Start an Order' },
  { who: 'guest', handoff: 'delivery', start: undefined },
  { who: 'user', handoff: 'pickup', start: 'Start a Pickup Order' },
  { who: 'user', handoff: 'delivery', start: 'Select' },
]) {
  test(`a ${who} places exactly one ${handoff} order if each response takes 3 to 14 seconds`, async ({
    page,
    topPage,
    allowLocation,
    signInAs,
    platform,
  }) => {
    const before = platform.orders.count;
    if (who === 'user') await signInAs(dana);
    // With a position, the app would suggest an address while the guest is typing another one.
    if (start) await allowLocation();
    await page.clock.install({ time: platform.clock.now() });
    const wait = fastClockOf(page);
    let count = 0;
    await page.route('**/api/**', async (route) => {
      // The delays are 3, 8, 13, 6, 11, 4 and so on. As 5 and 12 have no common factor, twelve
      // calls in a row get each value from 3 to 14 once, and later calls can overtake earlier
      // ones.
      await wait(route.request(), 3 + ((count++ * 5) % 12));
      await route.fallback();
    });

    // No patient guest helps from here on. A slow response alone must not make the guest repeat a
    // step.
    await page.goto(handoff === 'pickup' ? '/order' : '/order/actions/delivery');
    if (start) {
      await page.getByRole('button', { name: start }).first().click();
    } else {
      await topPage.getByLabel('Enter a new delivery address').fill('12 Tailor St');
      await topPage.getByRole('option', { name: '12 Tailor St' }).first().click();
    }
    await page.getByRole('button', { name: 'Continue' }).click();
    await topPage.getByRole('link', { name: 'Sides', exact: true }).last().click();
    await addDish(page, 'Bacon');
    await page.getByRole('link', { name: 'My Bag' }).filter({ hasText: '1' }).click();
    await topPage.getByRole('button', { name: /^Checkout/ }).click();
    if (who === 'guest') {
      await fillInContact(topPage);
      await fillInCard(topPage);
    }
    await topPage.getByRole('button', { name: 'Place Order' }).click();

    await expect(topPage.getByText('Thanks for your order')).toBeVisible();
    expect(platform.orders.count).toBe(before + 1);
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
  // The handler neither answers nor aborts, so API calls stay open from now on. It is added after
  // the start page has loaded, which needs them.
  await page.route('**/api/**', () => undefined);

  const request = page.waitForRequest('**/baskets/create');
  await start.click();
  await request;
  // Six rounds make 36 seconds for the page, with a tap before each. If a tap started the timeout
  // again, the error wouldn't appear in time.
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
  // Pages of one context share their storage, so the new bag made here also replaces the one that
  // the first page knows.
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
  // Only now can the retry load the page. The bag then has to show the restaurant chosen in the
  // other tab.
  await page.unroute('/location/market-street/menu/sides');
  await page.getByRole('button', { name: 'Try again' }).click();
  await page.getByRole('link', { name: 'My Bag' }).click();
  await expect(topPage.getByText('Old Mill').first()).toBeVisible();
});
