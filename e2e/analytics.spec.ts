/*
 * Follows an order from the finder to the confirmation and compares what the app reports with the
 * expected steps, once with analytics working and once with their requests blocked. Reports are
 * read from two places: the page's `dataLayer` array and the batches posted to the Segment
 * endpoint, which the test answers itself. `fillBag` does the first half of the order for both
 * tests.
 */
import type { Locator, Page } from '@playwright/test';
import { addDish, expect, fillInCard, test } from './testing/test.ts';

/**
 * Just the fields that the tests read. All are optional, because entries of different kinds have
 * different fields.
 */
interface Entry {
  event?: string;
  page_location?: string;
  item_list_name?: string;
}
/**
 * Returns a copy of the entries at that moment, so later ones need another call. The array is
 * missing until a script creates it, hence the empty fallback.
 */
const dataLayer = (page: Page) =>
  page.evaluate(() => (window as { dataLayer?: Entry[] }).dataLayer ?? []);

/** Starts an order in the finder, adds a product and opens the bag. */
async function fillBag(page: Page, topPage: Locator): Promise<void> {
  const marketStreet = topPage.locator('app-custom-location-card', { hasText: 'Market Street' });
  await marketStreet.getByRole('button', { name: 'Start an Order' }).click();
  await page.getByRole('button', { name: 'Continue' }).click();
  await topPage.getByRole('link', { name: 'Sides', exact: true }).last().click();
  await addDish(page, 'Bacon');
  const bag = page.getByRole('link', { name: 'My Bag' });
  // Waits until the product has arrived in the bag. Without this, the click could open an empty
  // bag.
  await expect(bag).toHaveText('1');
  await bag.click();
}

test('placing an order reports each step once, without personal data', async ({
  page,
  topPage,
  allowLocation,
}) => {
  const sentToSegment: { event: string }[] = [];
  // Set up before the first page loads, so that no batch is missed. A request can carry several
  // events, and `push` adds them one by one in the order they were sent.
  await page.route('**/outside/segment/batch', (route) => {
    sentToSegment.push(...route.request().postDataJSON().batch);
    return route.fulfill({ json: { success: true } });
  });
  await allowLocation();
  // The address has an email on purpose. The first expected page below keeps `utm_source` but not
  // `from`.
  await page.goto('/order?from=eva%40example.com&utm_source=news');
  await fillBag(page, topPage);
  await topPage.getByRole('button', { name: /^Checkout/ }).click();

  await topPage.getByLabel('First Name').fill('Eva');
  await topPage.getByLabel('Last Name').fill('Lee');
  await topPage.getByLabel('Email').fill('eva@example.com');
  await topPage.getByLabel('Phone').pressSequentially('2175550166');
  await fillInCard(topPage);
  await topPage.getByRole('button', { name: 'Place Order' }).click();
  await expect(page).toHaveURL('/order/confirmation');

  const pages = async () =>
    (await dataLayer(page)).flatMap(({ page_location }) =>
      page_location ? page_location.replace(/^https?:..[^/]+/, '') : [],
    );
  // Entries can arrive after the page has changed, so this asks again until the list matches. The
  // exact comparison also fails if a page is reported twice or out of order.
  await expect
    .poll(pages)
    .toEqual([
      '/order?utm_source=news',
      '/location/market-street/menu',
      '/location/market-street/menu/sides',
      '/order/my-bag',
      '/order/checkout',
      '/order/confirmation',
    ]);

  const sentToGoogle = await dataLayer(page);
  const steps = sentToGoogle.flatMap(({ event }) => event ?? []);
  // Events that aren't steps of the order. They are left out before the comparison.
  const others = ['gtm.js', 'page_view', 'view_item_list', 'location_interaction_click'];
  // Compares everything up to and including the purchase. If there's no purchase, `indexOf` gives
  // -1, the slice is empty and the test fails.
  expect(
    steps.slice(0, steps.indexOf('purchase') + 1).filter((step) => !others.includes(step)),
  ).toEqual([
    'order_start',
    'view_menu',
    'select_item',
    'view_item',
    'add_to_cart',
    'view_cart',
    'begin_checkout',
    'add_payment_info',
    'purchase',
  ]);
  const lists = sentToGoogle.flatMap(({ item_list_name }) => item_list_name ?? []);
  expect(lists).toEqual([
    'Menu Category Page',
    'Product List - Sides',
    // The tap on a product reports the list, too.
    'Product List - Sides',
    'Cart Recommended Additions',
  ]);
  expect(sentToSegment.map(({ event }) => event)).toEqual([
    'View Item',
    'Add to Cart',
    'View Cart',
    'Begin Checkout',
    'Checkout Complete',
  ]);
  // Searches all reports as one text. The domain is found whether or not the `@` is encoded, and
  // the last seven digits find the phone number with or without its area code.
  expect(JSON.stringify([sentToGoogle, sentToSegment])).not.toMatch(/example.com|5550166|Lee/);

  // A reload starts with a new `dataLayer`, so only the confirmation page is in it. Waiting for
  // that entry first makes sure that reporting has started before the test looks for a second
  // purchase.
  await page.reload();
  await expect.poll(pages).toEqual(['/order/confirmation']);
  const sentAfterReload = (await dataLayer(page)).map(({ event }) => event);
  expect(sentAfterReload).not.toContain('purchase');
});

test('blocked analytics cause no errors', async ({ page, topPage, allowLocation }) => {
  // Collects exceptions that no code in the page has caught.
  const faults: Error[] = [];
  page.on('pageerror', (fault) => faults.push(fault));
  // Starts listening before the page is opened and is awaited afterwards. Otherwise, the failed
  // request could be over before anyone listens.
  const blocked = page.waitForEvent('requestfailed', (request) =>
    request.url().includes('/tag-manager.js'),
  );
  await page.route(/\/outside\/(tag-manager|segment)/, (route) => route.abort());
  await allowLocation();
  await page.goto('/order');
  await blocked;
  await fillBag(page, topPage);
  // The order must still work up to the checkout, and only then are the collected errors compared,
  // so that errors from the whole way count.
  await expect(topPage.getByRole('button', { name: /^Checkout/ })).toBeEnabled();
  expect(faults).toEqual([]);
});
