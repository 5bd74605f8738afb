/*
 * Checks which parts of a visit outlast reloads, expired sign-ins, other tabs, a wrong clock and
 * requests that are cut off. The tests first build up a bag, a restaurant or an order, then
 * interrupt the page at a bad moment and look at what the next page shows. The number on the bag
 * link is the usual measure. Tabs of one context share their storage, which is how one tab's
 * changes reach another.
 */
import type { Page } from '@playwright/test';
import { addDish, dana, expect, setClockAhead, test, turn } from './testing/test.ts';

// What is tested here has nothing to do with the width of the window.
test.skip(({ hasTouch }) => !hasTouch);

const bagOf = (page: Page) => page.getByRole('link', { name: 'My Bag' });

/**
 * `pieces` is the total that the bag must show afterwards, not the number to add. Waiting for it
 * means that callers continue with a bag that already holds the dish.
 */
async function add(page: Page, dish: string, pieces: number): Promise<void> {
  await page.goto('/location/market-street/menu/sides');
  await expect(bagOf(page)).toBeVisible();
  await addDish(page, dish);
  await expect(bagOf(page)).toHaveText(`${pieces}`);
}

test('a quantity set just before a reload', async ({ page, topPage }) => {
  await add(page, 'Bacon', 1);
  await bagOf(page).click();
  await topPage.getByRole('button', { name: 'Increase Quantity' }).click();
  // Nothing is awaited between the click and the reload, so the new quantity must be kept by then.
  await page.reload();
  await expect(bagOf(page)).toHaveText('2');
});

test.describe('what a visit begins with, when the page is loaded again at once:', () => {
  test('a dish, where the code that encrypts it is slow to come', async ({ page }) => {
    let isSlow = false;
    await page.route('**/*.js', async (route) => {
      // Reads each script in full and delays by 4 seconds those that contain the text `aes-gcm`.
      // Searching the content works whatever the built files are called.
      const response = await route.fetch();
      if ((await response.text()).includes('aes-gcm')) {
        isSlow = true;
        await page.waitForTimeout(4000);
      }
      await route.fulfill({ response });
    });
    await add(page, 'Bacon', 1);
    // Without this check, the test would pass for nothing if no script contained that text any
    // more.
    expect(isSlow).toBe(true);
    // What is on its way ends with the page.
    await page.unrouteAll({ behavior: 'ignoreErrors' });
    await page.reload();
    await expect(bagOf(page)).toHaveText('1');
  });

  test('a restaurant', async ({ page, topPage, allowLocation }) => {
    await allowLocation();
    await page.goto('/location/change');
    await topPage
      .locator('app-custom-location-card', { hasText: 'Foundry Row' })
      .getByRole('button', { name: 'Browse Menu' })
      .click();
    await expect(topPage.getByRole('link', { name: 'Sides', exact: true }).last()).toBeVisible();
    // The address names no restaurant, so ending up at Foundry Row's menu proves that the choice
    // was kept.
    await page.goto('/menu');
    await expect(page).toHaveURL('/location/foundry-row/menu');
  });
});

// The first number belongs to Dana, who began the order and must find it again. The second signs
// in somebody else, who must get an empty bag rather than Dana's.
for (const { who, phone, sees } of [
  { who: 'they come back', phone: '217 555 0143', sees: 'invite more folks.' },
  { who: 'another person signs in', phone: '217 555 0188', sees: 'Empty bag? Let’s fix that.' },
]) {
  test(`the group order of a member whose sign-in runs out, until ${who}`, async ({
    page,
    topPage,
    context,
    signInAs,
  }) => {
    await signInAs(dana);
    await page.goto('/location/market-street/menu');
    await page.getByRole('button', { name: 'Browse Menu' }).click();
    await expect(bagOf(page)).toBeVisible();
    await add(page, 'Bacon', 1);
    await bagOf(page).click();
    await topPage.getByRole('button', { name: 'Create Group Order' }).click();
    await page.getByRole('button', { name: 'Close modal' }).click();
    await expect(topPage.getByRole('button', { name: 'invite more folks.' })).toBeVisible();

    // Matches addresses that end in `profiles` or `profiles/refresh`. Both answer 401, so the app
    // can't renew the sign-in after the reload either.
    const tokens = /profiles(\/refresh)?$/;
    await context.route(tokens, (route) => route.fulfill({ status: 401, json: {} }));
    await page.reload();
    // At this width, the way to leave the order stands right below.
    await page.setViewportSize({ width: 360, height: 780 });
    await topPage.getByRole('button', { name: 'log in again.' }).click();
    await context.unroute(tokens);
    await page.getByRole('textbox', { name: 'Phone' }).fill(phone);
    await page.getByRole('button', { name: 'Continue', exact: true }).click();
    await page.getByRole('textbox', { name: 'Code' }).fill('123 456');
    await page.getByRole('button', { name: 'Log In' }).click();

    await expect(topPage.getByText(sees)).toBeVisible();
  });
}

test('a new bag that was begun in another tab', async ({ page, topPage, context }) => {
  await add(page, 'Bacon', 1);
  await bagOf(page).click();
  await expect(topPage.getByText('40 Market St')).toBeVisible();

  const other = await context.newPage();
  await other.goto('/location/old-mill/menu/sides');
  await addDish(other, 'Bacon');
  await other.getByRole('button', { name: 'Start a New Bag' }).click();
  await expect(other.getByText('Bacon has been added to your bag!')).toBeVisible();
  await turn(other, page);

  // The old page stays for a while, and a tap there must not bring the old bag back.
  await page.route('/order/my-bag', async (route) => {
    await new Promise((resolve) => setTimeout(resolve, 1000));
    await route.fallback();
  });
  // The focus and the tap are started in one call, so that the tap comes 100 ms later without
  // waiting for the test. It goes to whatever then lies at the middle of the button: for x = 20
  // and a width of 40, at 40. Anything that covers the button thus receives the tap, as it would
  // from a finger.
  await topPage.getByRole('button', { name: 'Increase Quantity' }).evaluate((more) => {
    // Pages that a test controls always have the focus.
    dispatchEvent(new Event('focus'));
    const { x, y, width, height } = more.getBoundingClientRect();
    const hit = () => document.elementFromPoint(x + width / 2, y + height / 2)!;
    setTimeout(() => hit().dispatchEvent(new MouseEvent('click', { bubbles: true })), 100);
  });
  await expect(topPage.getByText('Old Mill').first()).toBeVisible();
  // The bag is the other tab's, with its single dish. The tap must not have raised it to 2.
  await expect(bagOf(page)).toHaveText('1');
});

test('an order that was begun as a guest, when its guest signs in in another tab', async ({
  page,
  topPage,
  context,
}) => {
  await add(page, 'Bacon', 1);
  await page.goto('/order/checkout');
  // The guest form has to be open before the other tab signs in, since the test is about a
  // checkout that is already on screen.
  await expect(topPage.getByLabel('First Name')).toBeVisible();

  const other = await context.newPage();
  await other.goto('/account/get-started');
  await other.getByRole('textbox', { name: 'Phone' }).fill('217 555 0143');
  await other.getByRole('button', { name: 'Continue', exact: true }).click();
  await other.getByRole('textbox', { name: 'Code' }).fill('123 456');
  await other.getByRole('button', { name: 'Log In' }).click();

  // The open checkout must switch to the member's details without a reload, and keep the guest's
  // bag.
  await expect(topPage.getByText('dana@example.com')).toBeVisible();
  await expect(bagOf(page)).toHaveText('1');
  await topPage.getByRole('button', { name: /^Place Order/ }).click();
  await expect(page).toHaveURL('/order/confirmation');
});

test('keeps the bag, and orders for now, where the clock of the device has gone days ahead', async ({
  page,
  topPage,
  platform,
}) => {
  await add(page, 'Bacon', 1);
  await setClockAhead(page, platform, 56);
  await page.goto('/order/my-bag');
  await topPage.getByRole('button', { name: /^Checkout/ }).click();
  await expect(page).toHaveURL(/checkout/);
});

// Covers both returning to the list where the change began and going to a page that has nothing to
// do with it.
for (const next of ['/order/recents', '/location/market-street/menu']) {
  test(`an order that a guest wanted to modify, when they go to ${next} before the answer`, async ({
    page,
    topPage,
    platformAddress,
    signInAs,
  }) => {
    await signInAs(dana);
    await page.goto('/order/recents');
    // Lets the platform take the order back but never answers the page, which leaves before it
    // knows. Only the path is kept, as the request goes to the platform's own address. The route
    // works once, so a repeated request after the page change is answered normally.
    const isTakenBack = new Promise<void>((resolve) =>
      page.route(
        '**/edit',
        async (route) => {
          await route.fetch({ url: platformAddress + new URL(route.request().url()).pathname });
          resolve();
        },
        { times: 1 },
      ),
    );
    await topPage.getByRole('button', { name: 'Modify' }).first().click();
    await page.getByRole('button', { name: 'Yes, I want to modify' }).click();
    await isTakenBack;
    await page.goto(next);

    await expect(page.getByText('wanted to modify is in your bag now')).toBeVisible();
    await expect(bagOf(page)).toHaveText('4');
  });
}
