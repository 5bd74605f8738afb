/*
 * Covers the way from the bag to checkout: totals, suggestions, delivery instructions, and what
 * happens when the platform is slow or the connection fails. The tests fill a bag through the
 * menu, change it, and compare the bag's count or the total on the checkout button, which show
 * that the platform has answered. Delays come from the platform's faults, while lost and
 * unanswered requests are made in the browser by intercepting routes.
 */
import type { Page, Route } from '@playwright/test';
import { expectAccessible } from './testing/accessibility.ts';
import { addDish, dana, expect, tapRepeatedly, test } from './testing/test.ts';

test('changes in the bag update the total and carry over to checkout', async ({
  page,
  topPage,
  signInAs,
  platform,
}) => {
  await signInAs(dana);
  await page.goto('/location/market-street/menu');
  await page.getByRole('button', { name: 'Browse Menu' }).click();
  await topPage.getByRole('button', { name: 'Order Details', exact: true }).waitFor();
  await topPage.getByRole('link', { name: 'Sides', exact: true }).last().click();
  await addDish(page, 'Bacon');
  const bagLink = page.getByRole('link', { name: 'My Bag' });
  await expect(bagLink).toHaveText('1');
  await bagLink.click();

  const bag = topPage;
  const total = bag.getByRole('button', { name: /^Checkout/ });
  await expect(total).toHaveText('Checkout - $5.81');
  await expectAccessible(page);
  // Gives the number of pixels by which the content is wider than its box. Anything above 0 would
  // let the guest scroll sideways.
  const tooWide = (content: Element) => content.scrollWidth - content.clientWidth;
  expect(await bag.locator('[part~=scroll]').evaluate(tooWide)).toBe(0);

  // A double click must count as two changes, so the quantity goes from 1 to 3, even if the first
  // request is still on its way.
  await bag.getByRole('button', { name: 'Increase Quantity' }).dblclick();
  await expect(bag.getByRole('status', { name: 'Quantity Total: 3' })).toBeVisible();
  await expect(total).toContainText('$16');

  await bag.getByRole('button', { name: 'Add Orange Juice' }).click();
  await bag.getByRole('button', { name: 'Apply Free Juice' }).click();
  await expect(bag.getByText('JUICE-DANA')).toBeVisible();
  await expect(bag.getByText('This offer has ended.')).toBeAttached();
  // Skips Playwright's checks of whether the input can be clicked, such as whether something else
  // covers it.
  await bag.getByRole('radio', { name: 'No tip' }).check({ force: true });
  await expect(total).toContainText('$15.08');

  // The saved bag shows at once, even without a connection.
  await page.context().setOffline(true);
  // The amount stays on the button, but checkout is impossible until the connection is back.
  await expect(total).toBeDisabled();
  await page.context().setOffline(false);

  // The guest edits the tip while the last change is still pending, and doesn't apply it.
  platform.faults.add({ method: 'PUT', path: '/api/olo/baskets/*/tip', delayMs: 2000, times: 1 });
  const answer = page.waitForResponse('**/tip');
  await bag.getByRole('radio', { name: '15%' }).check({ force: true });
  await bag.getByRole('radio', { name: 'Other Amount' }).check({ force: true });
  // Puts the cursor at the end of the field before the answer arrives.
  await bag.getByRole('textbox', { name: 'Other Amount' }).press('End');
  await answer;
  await expect(total).toBeEnabled();
  // Types into whatever has the focus. If the late answer replaced the field or took its focus,
  // these digits would get lost. They count as cents, so 300 becomes $3.00.
  await page.keyboard.type('300');

  // Nothing has applied the typed tip so far, so leaving for checkout has to save it.
  await total.click();
  await expect(page).toHaveURL('/order/checkout');
  await expect(topPage.getByText('Tip $3.00')).toBeVisible();
});

test('more taps on a suggestion do not buy the next ones', async ({ page, topPage }) => {
  await page.goto('/location/market-street/menu/sides');
  await addDish(page, 'Bacon');
  const bagLink = page.getByRole('link', { name: 'My Bag' });
  await expect(bagLink).toHaveText('1');
  await bagLink.click();
  const first = topPage.locator('app-suggestions').getByRole('button').first();
  // With the lines out of view, the browser keeps the suggestions in place when another line appears.
  await first.evaluate((card) => card.scrollIntoView());
  await tapRepeatedly(page, first);

  await expect(bagLink).toHaveText('2');
  // The count reaches 2 with the first purchase. Two more seconds give an unwanted second purchase
  // the time to show up as 3.
  await page.waitForTimeout(2000);
  await expect(bagLink).toHaveText('2');
});

test('checkout that stays open below the bag loads again when the guest returns', async ({
  page,
  topPage,
}) => {
  const bagLink = page.getByRole('link', { name: 'My Bag' });
  const instructions = topPage.getByLabel('Delivery Instructions');
  // Chooses an address as a guest does: type, search with Enter, and pick the suggestion whose
  // name contains the text.
  const deliverTo = async (place: string) => {
    const address = topPage.getByRole('combobox', { name: 'Enter a new delivery address' });
    await address.fill(place);
    await address.press('Enter');
    await topPage.getByRole('option', { name: place }).click();
  };
  const confirmTime = async () => {
    await page.getByRole('button', { name: 'Continue' }).click();
    await expect(page).toHaveURL(/\/menu$/);
  };
  const openCheckout = async () => {
    await bagLink.click();
    await topPage.getByRole('button', { name: /^Checkout/ }).click();
    await expect(page).toHaveURL('/order/checkout');
  };
  await page.goto('/order/actions/delivery');
  await deliverTo('12 Tailor St');
  await confirmTime();
  await topPage.getByRole('link', { name: 'Sides', exact: true }).last().click();
  await addDish(page, 'Bacon');
  await expect(bagLink).toHaveText('1');
  await openCheckout();
  // The reload below shows that the instructions outlast the page, and the new address later shows
  // that they are dropped with the old one.
  await instructions.fill('Key is under the red pot');
  // After a reload, the bag opens on top of checkout.
  await page.reload();
  await expect(instructions).toHaveValue('Key is under the red pot');

  await topPage.getByRole('link', { name: 'Back to bag' }).click();
  await topPage.getByRole('link', { name: 'Change restaurant or address' }).click();
  await deliverTo('8 Ferry Lane');
  await expect(page.getByText('Your order will now come from Statehouse Road.')).toBeVisible();
  await page.getByRole('button', { name: 'Okay' }).click();
  await confirmTime();
  // The wait starts before checkout opens, so it catches the request of this second visit. Without
  // a new request, the test would fail here.
  const methods = page.waitForResponse('**/billingschemes');
  await openCheckout();

  await expect(instructions).toHaveValue('');
  await methods;
  // Comes after the answer for the payment methods, so that a modal which this answer triggers
  // would be noticed.
  await expect(page.locator('ion-modal')).toHaveCount(0);
});

test('taps count even if the platform responds slowly', async ({
  page,
  topPage,
  signInAs,
  platform,
}) => {
  // Delays all matching requests by a second for the whole test, including those for signing in.
  platform.faults.add({ path: '/api/*', delayMs: 1000, times: Infinity });
  await signInAs(dana);
  await page.goto('/location/market-street/menu/sides');
  await page.getByRole('button', { name: 'Browse Menu' }).click();
  await addDish(page, 'Bacon');
  const bagLink = page.getByRole('link', { name: 'My Bag' });
  await expect(bagLink).toHaveText('1');

  await bagLink.click();
  await topPage.getByRole('button', { name: 'Add Orange Juice' }).click();
  await topPage.getByRole('button', { name: 'Apply Free Juice' }).click();
  await expect(topPage.getByText('JUICE-DANA')).toBeVisible();
});

test.describe('with a bad connection', () => {
  test.skip(({ hasTouch }) => !hasTouch, 'These tests do not depend on the screen width.');

  // Each function decides the fate of one intercepted request. The first neither answers nor
  // passes it on, so the request stays open until the page's clock has moved past the app's limit.
  const faults: Record<string, (route: Route, page: Page) => Promise<void>> = {
    // Fast-forwards to the request timeout.
    'times out': (_, page) => page.clock.fastForward(35_000),
    'is lost': (route) => route.abort('connectionreset'),
  };

  for (const [fault, strike] of Object.entries(faults)) {
    test(`a request from the bag that ${fault} shows an error and can be repeated`, async ({
      page,
      topPage,
      signInAs,
      platform,
    }) => {
      // The clock must be replaced before the page loads, because only timers started afterwards
      // can be fast-forwarded. It starts at the platform's time, so both agree on the day.
      await page.clock.install({ time: platform.clock.now() });
      await signInAs(dana);
      await page.goto('/location/market-street/menu/sides');
      await page.getByRole('button', { name: 'Browse Menu' }).click();
      await addDish(page, 'Bacon');
      const bag = page.getByRole('link', { name: 'My Bag' });
      await bag.filter({ hasText: '1' }).click();
      // The route below reads this flag for each request. That way, the same route can fail the
      // first tap and let the second one through. Requests that only read always pass.
      let isBad = false;
      await page.route('**/api/olo/**', (route) =>
        isBad && route.request().method() !== 'GET' ? strike(route, page) : route.fallback(),
      );

      const news = page.locator('app-generic-popup', { hasText: "We can't connect right now" });
      const invitation = page.getByRole('button', { name: 'SHARE INVITES' });
      // The count is what the bag shows before and after the failure, and the result appears once
      // the repeated tap succeeds. For the juice, the bag stays at 1 during the failure and then
      // reaches 2, which is the count for the next row.
      for (const { button, count, result } of [
        { button: 'Add Orange Juice', count: '1', result: bag.filter({ hasText: '2' }) },
        { button: 'Increase Quantity', count: '2', result: bag.filter({ hasText: '3' }) },
        { button: 'Create Group Order', count: '3', result: invitation },
        { button: /^Checkout/, count: '3', result: topPage.getByText('Payment').first() },
      ]) {
        const tap = () => topPage.getByRole('button', { name: button }).first().click();
        isBad = true;
        await tap();
        await expect(news).toBeVisible();
        await expect(page.locator('app-default-busy')).toBeHidden();
        // A failed request must leave the bag as it was, without counting the product in advance.
        await expect(bag).toHaveText(count);
        // The connection recovers before the message is closed, so that nothing sent from here on
        // fails.
        isBad = false;
        await news.getByRole('button', { name: 'Ok' }).click();
        // A request within a second after the timeout would fail at once.
        await page.clock.runFor(1000);
        await tap();
        await expect(result).toBeVisible();
        // The invitation is a modal above the bag and has to go before the next row can tap
        // "Checkout".
        if (result === invitation) await page.getByRole('button', { name: 'Close modal' }).click();
      }
    });
  }
});
