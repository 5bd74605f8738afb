/*
 * Follows guests from the restaurant map to a menu in a real browser. Each test grants the
 * location first, opens the map, and then works with the pin of one restaurant. Two tests go on
 * through the modal to the menu's address, and the third blocks the map's data and listens for
 * errors in the console.
 */
import { expectAccessible } from './testing/accessibility.ts';
import { expect, test } from './testing/test.ts';

test('tapping a pin on the map opens its restaurant', async ({ page, topPage, allowLocation }) => {
  await allowLocation();
  await page.goto('/location');
  await topPage.getByRole('button', { name: /Show Map|View Map/ }).click();
  // Checks that nothing covers the button.
  await topPage.getByRole('button', { name: 'Zoom out' }).click({ trial: true });

  // The name must match exactly, because Playwright otherwise accepts any button whose name
  // contains these words.
  await topPage.getByRole('button', { name: 'Foundry Row', exact: true }).click();
  const details = page.locator('ion-modal');
  await expect(details.getByRole('heading', { name: 'Foundry Row' })).toBeVisible();
  await expectAccessible(page);
  await details.getByRole('button', { name: 'Browse Menu' }).click();

  await expect(details).toBeHidden();
  await expect(page).toHaveURL(/\/location\/foundry-row\/menu$/);
});

test('a pin opens the menu, not the dish of an earlier finder', async ({
  page,
  topPage,
  allowLocation,
  hasTouch,
}) => {
  await allowLocation();
  await page.goto('/order/market-omelet');
  await expect(topPage.getByRole('heading', { name: 'Foundry Row' })).toBeVisible();
  // With a touch screen, the link to order is reached through the banner's menu button, so that
  // has to be opened first.
  if (hasTouch) await page.getByRole('banner').getByRole('button', { name: 'Menu' }).click();
  await page.getByRole('link', { name: 'Order Now' }).click();
  await expect(page).toHaveURL(/\/order$/);

  await topPage.getByRole('button', { name: /Show Map|View Map/ }).click();
  await topPage.getByRole('button', { name: 'Foundry Row', exact: true }).click();
  await page.locator('ion-modal').getByRole('button', { name: 'Start an Order' }).click();
  await page.getByRole('button', { name: 'Continue' }).click();

  // The pattern ends right after "menu", so an address that goes on to the earlier dish, such as
  // /menu/market-omelet, would fail.
  await expect(page).toHaveURL(/\/foundry-row\/menu$/);
});

test('a map tile that fails to load causes no error', async ({ page, topPage, allowLocation }) => {
  const complaints: string[] = [];
  // Listens before the page loads, so that early errors count, too.
  page.on('console', (message) => {
    if (message.type() === 'error') complaints.push(message.text());
  });
  await page.route('**/outside/map/town.geojson', (route) => route.abort());
  // The wait starts before the map opens. Started afterwards, it could miss the failure and hang
  // until the timeout.
  const isLost = page.waitForEvent('requestfailed', (request) => /geojson/.test(request.url()));
  await allowLocation();
  await page.goto('/location');
  await topPage.getByRole('button', { name: /Show Map|View Map/ }).click();
  await isLost;

  await expect(topPage.getByRole('button', { name: 'Foundry Row', exact: true })).toBeVisible();
  // This check doesn't retry. It means something only because the request has failed and the pin
  // is visible by now.
  expect(complaints).toEqual([]);
});
