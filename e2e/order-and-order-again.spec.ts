/*
 * Repeats earlier orders of a signed-in guest. The first test goes from the list of orders through
 * the bag and checkout to the confirmation, which it then reloads with the platform cut off. The
 * two generated tests make the request for the delivery address fail: a single failure must pass
 * unnoticed, while repeated ones must be reported, and in both cases the dishes still reach the
 * bag.
 */
import { expectAccessible } from './testing/accessibility.ts';
import { dana, expect, test } from './testing/test.ts';

test('a reorder can be placed, and its confirmation reloads without a connection', async ({
  page,
  topPage,
  signInAs,
}) => {
  await signInAs(dana);
  await page.goto('/order/recents');
  const club = topPage.locator('app-custom-recent-order-card', { hasText: 'Turkey Club' });
  await expect(club).toBeVisible();
  await expectAccessible(page);
  await club.getByRole('button', { name: 'Reorder' }).click();
  // The modal lists products that aren't available yet: this one is served from 11 AM.
  await expect(page.getByRole('listitem').filter({ hasText: 'Turkey Club' }).last()).toBeVisible();
  await expectAccessible(page);
  await page.getByRole('button', { name: 'Proceed to Bag' }).click();

  await expect(page).toHaveURL('/order/my-bag');
  await expect(page.getByText('Your Order has been added to your bag!')).toBeVisible();
  // While the bag opens, `topPage` can still be the list of orders, with the same dish.
  const bag = page.locator('app-custom-bag');
  await expect(bag.getByRole('heading', { name: 'House Coffee' })).toBeVisible();
  await topPage.getByRole('button', { name: /^Checkout - / }).click();
  // The saved card appears only once the checkout has loaded, so wait for it before placing the
  // order.
  await topPage.getByRole('radio', { name: 'ending in 1234' }).waitFor();
  await topPage.getByRole('button', { name: /^Place Order/ }).click();

  await expect(page).toHaveURL('/order/confirmation');
  const thanks = topPage.getByRole('heading', { name: 'Thanks for your order, Dana!' });
  await expect(thanks).toBeVisible();
  await expectAccessible(page);

  // The confirmation page must work without the platform.
  await page.route('http://localhost:4100/**', (route) => route.abort());
  await page.reload();
  await expect(thanks).toBeVisible();
  // Matches any time from 9:10 to 9:19, so the test doesn't depend on the exact minute.
  await expect(topPage.getByText('9:1')).toBeVisible();
  await expect(topPage.getByRole('link', { name: 'Call (217) 555-0101' })).toBeVisible();
});

// The number says how many requests in a row will fail. After one failure, the repeated request
// succeeds. Four are enough for the app to give up and tell the guest.
for (const { what, times, told } of [
  { what: 'once is retried', times: 1, told: false },
  { what: 'repeatedly is reported', times: 4, told: true },
]) {
  test(`a reorder whose delivery address fails ${what}`, async ({
    page,
    topPage,
    signInAs,
    platform,
  }) => {
    await signInAs(dana);
    await page.goto('/order/recents');
    // Added after the sign-in and just before the reorder, so that the failures are used up by the
    // request this test is about.
    platform.faults.add({ method: 'PUT', path: '*/dispatchaddress', status: 500, times });
    await topPage
      .locator('app-custom-recent-order-card', { hasText: 'Delivered' })
      .getByRole('button', { name: 'Reorder' })
      .click();

    if (told) {
      await expect(page.getByText("we couldn't set how you'd get it")).toBeVisible();
      await page.getByRole('button', { name: 'Ok', exact: true }).click();
    }
    await expect(page).toHaveURL('/order/my-bag');
    await expect(topPage.getByRole('heading', { name: 'Two Egg Breakfast' })).toBeVisible();
    // If the failure was reported, the bag has its dishes but no address, so the count is 0. After
    // a successful retry, the address appears once.
    await expect(topPage.getByText('12 Tailor St')).toHaveCount(told ? 0 : 1);
  });
}
