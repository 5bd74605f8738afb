import type { Page } from '@playwright/test';
import { addDish, dana, expect, setClockAhead, test, turn } from './testing/test.ts';

// These tests don't depend on the screen width, so run them in one project only.
test.skip(({ hasTouch }) => !hasTouch);

const bagOf = (page: Page) => page.getByRole('link', { name: 'My Bag' });

async function add(page: Page, dish: string, pieces: number): Promise<void> {
  await page.goto('/location/market-street/menu/sides');
  await expect(bagOf(page)).toBeVisible();
  await addDish(page, dish);
  await expect(bagOf(page)).toHaveText(`${pieces}`);
}

test('reloading right after a quantity change keeps it', async ({ page, topPage }) => {
  await add(page, 'Bacon', 1);
  await bagOf(page).click();
  await topPage.getByRole('button', { name: 'Increase Quantity' }).click();
  await page.reload();
  await expect(bagOf(page)).toHaveText('2');
});

test.describe('reloading at once', () => {
  test('keeps an added product, even if the encryption code loads slowly', async ({ page }) => {
    let isSlow = false;
    await page.route('**/*.js', async (route) => {
      const response = await route.fetch();
      if ((await response.text()).includes('aes-gcm')) {
        isSlow = true;
        await page.waitForTimeout(4000);
      }
      await route.fulfill({ response });
    });
    await add(page, 'Bacon', 1);
    expect(isSlow).toBe(true);
    // Requests that are still running end with the page.
    await page.unrouteAll({ behavior: 'ignoreErrors' });
    await page.reload();
    await expect(bagOf(page)).toHaveText('1');
  });

  test('keeps the chosen restaurant', async ({ page, topPage, allowLocation }) => {
    await allowLocation();
    await page.goto('/location/change');
    await topPage
      .locator('app-custom-location-card', { hasText: 'Foundry Row' })
      .getByRole('button', { name: 'Browse Menu' })
      .click();
    await expect(topPage.getByRole('link', { name: 'Sides', exact: true }).last()).toBeVisible();
    await page.goto('/menu');
    await expect(page).toHaveURL('/location/foundry-row/menu');
  });
});

for (const { who, phone, sees } of [
  {
    who: 'signing in again keeps the group order',
    phone: '217 555 0143',
    sees: 'invite more folks.',
  },
  {
    who: 'another user gets an empty bag',
    phone: '217 555 0188',
    sees: 'Empty bag? Let’s fix that.',
  },
]) {
  test(`after a session expires during a group order, ${who}`, async ({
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

    const tokens = /profiles(\/refresh)?$/;
    await context.route(tokens, (route) => route.fulfill({ status: 401, json: {} }));
    await page.reload();
    // At this width, the button to leave the order is right below.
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

test('a new bag in another tab replaces the bag of this one', async ({
  page,
  topPage,
  context,
}) => {
  await add(page, 'Bacon', 1);
  await bagOf(page).click();
  await expect(topPage.getByText('40 Market St')).toBeVisible();

  const other = await context.newPage();
  await other.goto('/location/old-mill/menu/sides');
  await addDish(other, 'Bacon');
  await other.getByRole('button', { name: 'Start a New Bag' }).click();
  await expect(other.getByText('Bacon has been added to your bag!')).toBeVisible();
  await turn(other, page);

  // The old page stays visible while the new one loads. Tapping it must not restore the old bag.
  await page.route('/order/my-bag', async (route) => {
    await new Promise((resolve) => setTimeout(resolve, 1000));
    await route.fallback();
  });
  await topPage.getByRole('button', { name: 'Increase Quantity' }).evaluate((more) => {
    // Playwright's pages always have the focus, so the event has to be sent.
    dispatchEvent(new Event('focus'));
    const { x, y, width, height } = more.getBoundingClientRect();
    const hit = () => document.elementFromPoint(x + width / 2, y + height / 2)!;
    setTimeout(() => hit().dispatchEvent(new MouseEvent('click', { bubbles: true })), 100);
  });
  await expect(topPage.getByText('Old Mill').first()).toBeVisible();
  await expect(bagOf(page)).toHaveText('1');
});

test('signing in in another tab keeps the bag and fills in the contact details', async ({
  page,
  topPage,
  context,
}) => {
  await add(page, 'Bacon', 1);
  await page.goto('/order/checkout');
  await expect(topPage.getByLabel('First Name')).toBeVisible();

  const other = await context.newPage();
  await other.goto('/account/get-started');
  await other.getByRole('textbox', { name: 'Phone' }).fill('217 555 0143');
  await other.getByRole('button', { name: 'Continue', exact: true }).click();
  await other.getByRole('textbox', { name: 'Code' }).fill('123 456');
  await other.getByRole('button', { name: 'Log In' }).click();

  await expect(topPage.getByText('dana@example.com')).toBeVisible();
  await expect(bagOf(page)).toHaveText('1');
  await topPage.getByRole('button', { name: /^Place Order/ }).click();
  await expect(page).toHaveURL('/order/confirmation');
});

test('a device clock that is days ahead keeps the bag and its ASAP order', async ({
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

for (const next of ['/order/recents', '/location/market-street/menu']) {
  test(`going to ${next} while an order is being modified still puts it into the bag`, async ({
    page,
    topPage,
    platformAddress,
    signInAs,
  }) => {
    await signInAs(dana);
    await page.goto('/order/recents');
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
