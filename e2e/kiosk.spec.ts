/*
 * Runs whole guest visits at a kiosk: from the start screen through menu, bag and checkout to the
 * confirmation page and the printed receipt. The helpers take a page that has already left the
 * start screen, and the tests build on them. Tests about idle time install a fake clock before the
 * first page load and then move it by hand, so that minutes pass at once. Others intercept
 * requests to imitate outages, lost responses and new releases. Steps within a test share one
 * page, so each begins where the one before it ended.
 */
import type { Locator, Page } from '@playwright/test';
import { expectAccessible } from './testing/accessibility.ts';
import { playHardwareHub } from './testing/hardware-hub.ts';
import {
  addDish,
  expect,
  fillInCard,
  tapAfterNewRelease,
  tapRepeatedly,
  test,
} from './testing/test.ts';

test.use({
  baseURL: ({ appAddress }, use) => use(appAddress.replace('localhost', 'kiosk.localhost')),
  // Most kiosks are upright touch screens. Some are on a counter and have a mouse.
  viewport: ({ hasTouch }, use) =>
    use(hasTouch ? { width: 1080, height: 1920 } : { width: 1280, height: 900 }),
});

/**
 * Signs in from a page that shows the "Log In" button, which has to be clicked before the link.
 * Names match without regard to case and in part by default, hence `exact` on the later buttons.
 * It returns right after the last click, so a caller that moves the clock next must first wait for
 * the member's name.
 */
async function logIn(page: Page): Promise<void> {
  await page.getByRole('button', { name: 'Log In' }).click();
  await page.getByRole('link', { name: 'Log In' }).click();
  await page.getByRole('textbox', { name: 'Phone' }).fill('217 555 0143');
  await page.getByRole('button', { name: 'Continue', exact: true }).click();
  await page.getByRole('textbox', { name: 'Code' }).fill('123 456');
  await page.getByRole('button', { name: 'Log in', exact: true }).last().click();
}

/** Adds a product and opens checkout. */
async function openCheckout(page: Page, topPage: Locator): Promise<void> {
  const bag = page.getByRole('link', { name: 'My Bag' });
  // `exact` rules out links that merely contain "Sides". A click fails if several elements match,
  // so `.last()` settles on one.
  await topPage.getByRole('link', { name: 'Sides', exact: true }).last().click();
  await addDish(page, 'Bacon');
  // Waits until the dish has arrived before leaving the menu. This expects an empty bag at the
  // start, as a second dish would not show "1".
  await expect(bag).toHaveText('1');
  await bag.click();
  await topPage.getByRole('button', { name: /^Checkout/ }).click();
}

/** Adds a product and fills in checkout, up to the "Place Order" button. */
async function fillCheckout(page: Page, topPage: Locator): Promise<void> {
  await openCheckout(page, topPage);
  await topPage.getByLabel('First Name').fill('Eva');
  await topPage.getByLabel('Last Name').fill('Lee');
  await topPage.getByLabel('Email').fill('eva@example.com');
  await topPage.getByLabel('Phone').fill('2175550166');
  await fillInCard(topPage);
}

test('an order prints a receipt, and the next guest starts with an empty bag', async ({
  page,
  topPage,
  context,
  hasTouch,
}) => {
  // Set up before the first page load. The array fills while the test runs, which is why later
  // checks poll it.
  const receipts = await playHardwareHub(context);
  const start = page.getByRole('button', { name: 'Touch to order' });
  const bag = page.getByRole('link', { name: 'My Bag' });

  await page.goto('/');
  await expectAccessible(page);
  await start.click();
  await expect(page).toHaveURL('/location/market-street/menu');
  // `boundingBox()` gives null for an element that is not visible, and `filter!` then fails the
  // test. The height is in CSS pixels.
  const filter = await topPage.getByRole('button', { name: 'Filter by Lifestyle' }).boundingBox();
  // At least 20 mm on the usual screen, for a finger at arm's length.
  expect(filter!.height).toBeGreaterThanOrEqual(hasTouch ? 63 : 48);
  await fillCheckout(page, topPage);
  await topPage.getByRole('button', { name: 'Place Order' }).click();

  await expect(topPage.getByRole('heading', { name: 'Thanks for your order, Eva' })).toBeVisible();
  await expect(topPage.getByText('Pick up your order at the host stand.')).toBeVisible();
  // A count of 0 also holds on a page that has not rendered yet, so this check must follow the two
  // that wait for visible text.
  await expect(topPage.getByText('Call')).toHaveCount(0);
  await expect.poll(() => receipts).toHaveLength(1);
  // A dot in the pattern does not match a line break, so the printer's name, the dish with its
  // price and the total have to follow each other in this order on one line.
  expect(receipts[0]).toMatch(/^Posiflex7600: .*Bacon: 4.5.*Total: /);

  await topPage.getByRole('link', { name: 'Done' }).click();
  await start.click();
  await expect(page).toHaveURL('/location/market-street/menu');
  await expect(bag).toHaveText('');
  // Neither the browser's history nor the address of the confirmation page may bring back the
  // earlier guest's order. Both lead to the start screen.
  await page.goBack();
  await expect(start).toBeVisible();
  await page.goto('/order/confirmation');
  await expect(start).toBeVisible();
});

test('a new release during a payment does not prevent the receipt', async ({
  page,
  topPage,
  context,
}) => {
  const receipts = await playHardwareHub(context);
  await page.goto('/');
  await page.getByRole('button', { name: 'Touch to order' }).click();
  await fillCheckout(page, topPage);
  // The script that prints the receipt sets `jQuery`.
  await page.waitForFunction(() => 'jQuery' in window);
  // Imitates a release that removes the old scripts. Scripts that are already loaded keep working,
  // but each later request for one gets a 404, so payment and printing must manage with what the
  // page has.
  await page.route('**/*.js', (route) => route.fulfill({ status: 404 }));
  await topPage.getByRole('button', { name: 'Place Order' }).click();

  await expect(page.getByRole('button', { name: 'Done' })).toBeVisible();
  await expect.poll(() => receipts).toHaveLength(1);
});

test('an idle kiosk recovers an order with a lost response and prints its receipt', async ({
  page,
  topPage,
  context,
  platform,
  platformAddress,
}) => {
  const receipts = await playHardwareHub(context);
  // Each Playwright call looks like a tap in a card field, which would keep the visit open.
  await page.addInitScript(() => Object.defineProperty(navigator, 'userActivation', {}));
  // Must precede `goto`, so that the page's timers use the fake clock from the start. Beginning at
  // the platform's time keeps the two in agreement.
  await page.clock.install({ time: platform.clock.now() });
  await page.goto('/');
  await page.getByRole('button', { name: 'Touch to order' }).click();
  await fillCheckout(page, topPage);
  let isCutOff = false;
  await page.route('**/api/**', async (route) => {
    const { pathname } = new URL(route.request().url());
    // Before the cut, requests other than the submit pass through. The first submit reaches the
    // platform, but its answer is dropped. From then on, every API request fails, including
    // repeated submits.
    if (!isCutOff && !pathname.endsWith('/submit')) return route.fallback();
    // Awaited before the abort, so that the platform has handled the order by the time the page
    // sees a broken connection.
    if (!isCutOff) await route.fetch({ url: platformAddress + pathname });
    isCutOff = true;
    return route.abort('connectionreset');
  });
  await topPage.getByRole('button', { name: 'Place Order' }).click();
  // The clock may move only after the connection has been cut. Otherwise, the 15 seconds could
  // pass before the order was sent.
  await expect.poll(() => isCutOff).toBe(true);
  await page.clock.runFor(15_000);
  await expect(page.getByRole('dialog', { name: 'No answer yet' })).toBeVisible();

  await page.mouse.move(1, 1);
  // `fastForward` jumps and fires due timers at most once, while `runFor` fires all of them along
  // the way. Together they make 285 seconds without a touch.
  await page.clock.fastForward('04:40');
  await page.clock.runFor(5000);
  await expect(page.getByRole('dialog', { name: 'Are you still there?' })).toBeVisible();
  await expect(page.getByText('If you start over now, you may still be charged')).toBeVisible();

  // The connection returns while the question is open. When its 20 seconds are over, the kiosk
  // shows the recovered order instead of the start screen.
  await page.unroute('**/api/**');
  await page.clock.fastForward('00:20');
  await expect(topPage.getByRole('heading', { name: 'Thanks for your order, Eva' })).toBeVisible();
  await expect(page.getByRole('dialog')).toHaveCount(0);
  await expect.poll(() => receipts).toHaveLength(1);
  // Even if a menu is open, no question covers the order number.
  await page.getByRole('button', { name: 'Log In' }).click();
  // After 41 seconds there is still no question, and after 61 the start screen is back. The
  // confirmation page thus ends the visit without asking.
  await page.clock.fastForward('00:40');
  await page.clock.runFor(1000);
  await expect(page.getByRole('dialog', { name: 'Are you still there?' })).toBeHidden();
  await page.clock.fastForward('00:20');
  await expect(page.getByRole('button', { name: 'Touch to order' })).toBeVisible();
});

test('leaving the confirmation page by any link signs out', async ({ page, topPage }) => {
  const start = page.getByRole('button', { name: 'Touch to order' });
  await page.goto('/');
  await start.click();
  await expect(page).toHaveURL('/location/market-street/menu');
  await logIn(page);
  await page.getByRole('button', { name: 'Hi, Dana!' }).click();
  await page.getByRole('link', { name: 'Recent Orders' }).click();
  // Home is the menu at kiosks. Only "Start over" ends the visit.
  await topPage.getByRole('link', { name: 'Home' }).click();
  await expect(page).toHaveURL('/location/market-street/menu');

  await topPage.getByRole('link', { name: 'Sides', exact: true }).last().click();
  await addDish(page, 'Bacon');
  await page.getByRole('link', { name: 'My Bag' }).click();
  await topPage.getByRole('button', { name: /^Checkout/ }).click();
  // The member's saved card makes typing one unnecessary. Waiting for it ensures that checkout has
  // loaded the member's data.
  await topPage.getByRole('radio', { name: 'ending in 1234' }).waitFor();
  await topPage.getByRole('button', { name: /^Place Order/ }).click();
  await expect(page).toHaveURL('/order/confirmation');
  await page.getByRole('link', { name: 'Browse Menu' }).first().click();

  // Although the link is named for the menu, it has led to the start screen. The "Log In" button
  // below shows that the next visit is not the member's.
  await start.click();
  await expect(page).toHaveURL('/location/market-street/menu');
  await expect(page.getByRole('button', { name: 'Log In' })).toBeVisible();
});

test('an idle kiosk asks, then starts over with an empty bag', async ({
  page,
  topPage,
  platform,
}) => {
  await page.clock.install({ time: platform.clock.now() });
  const start = page.getByRole('button', { name: 'Touch to order' });
  await page.goto('/');
  await start.click();
  await topPage.getByRole('link', { name: 'Sides', exact: true }).last().click();
  await addDish(page, 'Bacon');
  const bag = page.getByRole('link', { name: 'My Bag' });
  await expect(bag).toHaveText('1');

  await page.getByRole('link', { name: 'Start over' }).click();
  await page.getByRole('button', { name: 'Keep ordering' }).click();
  await page.clock.fastForward('04:42');
  await expect(page.getByRole('dialog', { name: 'Are you still there?' })).toBeVisible();
  await expect(page.getByText('In 20 seconds, this kiosk starts over')).toBeVisible();
  await page.getByRole('button', { name: 'Keep ordering' }).last().click();
  // 30 seconds is longer than the 20 of the countdown, so a bag that still holds the dish proves
  // that the tap stopped it.
  await page.clock.fastForward('00:30');
  await expect(bag).toHaveText('1');
  // The same wait without a tap: the question opens by 282 seconds, and 20 more end the visit. Two
  // jumps let the question open before its countdown has to run out.
  await page.clock.fastForward('04:42');
  await page.clock.fastForward('00:20');
  await start.click();
  await expect(bag).toHaveText('');

  await test.step('asks a guest who is customizing or reading first', async () => {
    const question = page.getByRole('dialog', { name: 'Are you still there?' });
    await topPage.getByRole('link', { name: 'Eggs & Omelets', exact: true }).last().click();
    await topPage.getByRole('button', { name: 'Order now Two Egg Breakfast' }).click();
    await page.getByRole('button', { name: 'Customize' }).click();
    await topPage.getByText('Sunny Side Up').click();
    await page.clock.fastForward('04:42');
    await expect(question).toBeVisible();
    await page.getByRole('button', { name: 'Keep ordering' }).click();
    await expect(question).toBeHidden();

    await topPage.getByRole('button', { name: /View more/ }).click();
    await page.getByRole('link', { name: 'click here' }).click();
    await page.getByRole('dialog', { name: 'Nutrition & Allergen Guide' }).waitFor();
    // Simulates touches inside the frame, which the app detects by `userActivation`. Playwright's
    // own calls would count as touches, too.
    const touch = (isActive: boolean) =>
      page.evaluate(
        (value) => {
          // Defines the property on `navigator` itself, which hides the browser's own. Without
          // `configurable`, the second call would throw, as the property could not be defined
          // again.
          Object.defineProperty(navigator, 'userActivation', { value, configurable: true });
        },
        { isActive },
      );
    await touch(false);
    // 270 seconds pass, then one second with a touch, then 260 more. Without the touch, 531
    // seconds would be far beyond the limit. Counted from the touch, 260 is still too early for
    // the question, and 290 is enough.
    await page.clock.fastForward('04:30');
    await touch(true);
    await page.clock.runFor(1000);
    await touch(false);
    await page.clock.fastForward('04:20');
    await expect(question).toBeHidden();
    await page.clock.fastForward('00:30');
    await expect(question).toBeVisible();
  });
});

test('a member who walks away is asked after a minute', async ({ page, platform }) => {
  await page.clock.install({ time: platform.clock.now() });
  const start = page.getByRole('button', { name: 'Touch to order' });
  const question = page.getByRole('dialog', { name: 'Are you still there?' });
  const member = page.getByRole('button', { name: 'Hi, Dana!' });
  await page.goto('/');

  await test.step('the next guest can start over', async () => {
    await start.click();
    await logIn(page);
    // The short limit applies to a signed-in member, so the name must be there before the clock
    // moves. No question appears after 50 seconds, but it does by 61.
    await expect(member).toBeVisible();
    await page.clock.fastForward('00:50');
    await expect(question).toBeHidden();
    await page.clock.fastForward('00:11');
    await page.getByRole('button', { name: 'Start over' }).click();
    await start.click();
    await expect(page.getByRole('button', { name: 'Log In' })).toBeVisible();
  });

  await test.step('without a tap, the visit ends after 20 seconds', async () => {
    await logIn(page);
    await expect(member).toBeVisible();
    await page.clock.fastForward('01:01');
    await page.getByRole('button', { name: 'Keep ordering' }).click();
    await expect(question).toBeHidden();
    // Outlasts the 20 seconds of the dismissed question. The next 31 make 61 since the tap, so the
    // question returns: tapping "Keep ordering" restarts the minute but does not lift the short
    // limit.
    await page.clock.fastForward('00:30');
    await expect(member).toBeVisible();
    await page.clock.fastForward('00:31');
    await expect(question).toBeVisible();
    await page.clock.fastForward('00:20');
    await expect(start).toBeVisible();
  });
});

test('a guest who types a card and walks away is asked after a minute', async ({
  page,
  topPage,
  platform,
}) => {
  // Each Playwright call looks like a tap in a card field, which would keep the visit open.
  await page.addInitScript(() => Object.defineProperty(navigator, 'userActivation', {}));
  await page.clock.install({ time: platform.clock.now() });
  const start = page.getByRole('button', { name: 'Touch to order' });
  const question = page.getByRole('dialog', { name: 'Are you still there?' });
  await page.goto('/');
  await start.click();
  await openCheckout(page, topPage);
  await topPage.getByTitle('Credit card').waitFor();
  await page.mouse.move(1, 1);
  // As long as the card fields are empty, a guest who is not signed in is not asked after a
  // minute. The same 61 seconds after typing a card do bring the question.
  await page.clock.fastForward('01:01');
  await expect(question).toBeHidden();

  await fillInCard(topPage);
  await page.keyboard.press('Tab');
  await page.clock.fastForward('01:01');
  await expect(question).toBeVisible();
  await page.clock.fastForward('00:20');
  await expect(start).toBeVisible();
});

test('starting over during an outage recovers by itself', async ({ page, baseURL }) => {
  const start = page.getByRole('button', { name: 'Touch to order' });
  await page.goto('/');
  await start.click();
  await expect(page).toHaveURL('/location/market-street/menu');
  // Covers pages, scripts and API calls alike, as all of them are under the base address.
  await page.route(`${baseURL}/**`, (route) => route.fulfill({ status: 503, body: 'Bad Gateway' }));
  await page.getByRole('link', { name: 'Start over' }).click();

  const tryAgain = page.getByRole('button', { name: 'Try Again' });
  await tryAgain.click();
  // The button can be used again after a failed attempt, so the guest is not stuck while the
  // outage lasts.
  await expect(tryAgain).toBeEnabled();

  // Nothing is tapped after this, so the start screen can only return through the page's own
  // retries.
  await page.unroute(`${baseURL}/**`);
  await expect(start).toBeVisible();
});

test('an idle kiosk reloads for a new release', async ({ page }) => {
  const start = page.getByRole('button', { name: 'Touch to order' });
  await page.goto('/');
  await expect(start).toBeVisible();

  // Starts listening before the tap, since the `load` event could otherwise pass unnoticed. It is
  // awaited only after the tap.
  const begunAnew = page.waitForEvent('load');
  await tapAfterNewRelease(start);
  await begunAnew;

  await start.click();
  await expect(page).toHaveURL('/location/market-street/menu');

  await test.step('during a visit, a notice asks the guest to start over', async () => {
    await tapAfterNewRelease(page.getByRole('link', { name: 'My Bag' }));
    const news = page.getByRole('status').filter({ hasText: 'This kiosk has just been updated.' });
    // Searches within the notice, because the page has a "Start over" link of its own during a
    // visit.
    await news.getByRole('link', { name: 'Start over' }).click();
    await expect(start).toBeVisible();
  });
});

test('repeated taps on "Checkout" do not pay the order', async ({ page, topPage, platform }) => {
  // Compared with the count at the end, so orders that the platform already holds do not matter.
  const before = platform.orders.count;
  await page.goto('/');
  await page.getByRole('button', { name: 'Touch to order' }).click();
  await logIn(page);
  await topPage.getByRole('link', { name: 'Sides', exact: true }).last().click();
  await addDish(page, 'Bacon');
  // The filter makes the click wait until the dish is in the bag.
  await page.getByRole('link', { name: 'My Bag' }).filter({ hasText: '1' }).click();

  await tapRepeatedly(page, topPage.getByRole('button', { name: /^Checkout/ }));

  // With a saved card already chosen, one stray tap on the next page's button would be enough to
  // pay.
  await expect(topPage.getByRole('radio', { name: /ending in/ }).first()).toBeChecked();
  // An unchanged count is true at once, so polling would prove nothing. The pause gives an
  // unwanted order time to arrive.
  await page.waitForTimeout(1000);
  expect(platform.orders.count).toBe(before);
  await expect(page).toHaveURL('/order/checkout');
});
