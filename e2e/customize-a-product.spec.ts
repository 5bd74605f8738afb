/*
 * Tests the page on which a guest chooses the options of a product: missing choices, later edits,
 * slow responses, a low screen, the order time and the way back to the menu. It is reached through
 * Customize in the menu's modal or directly by its URL, and both ways must end in the same state.
 * The first four tests use dishes from `eggs`. Two of the tests hold back or delay requests, and
 * those faults have to be set before the page opens.
 */
import type { Route } from '@playwright/test';
import { expectAccessible } from './testing/accessibility.ts';
import { expect, test } from './testing/test.ts';

const eggs = '/location/market-street/menu/eggs-omelets';

test('customizing a product leads to missing choices, and editing it keeps the others', async ({
  page,
}) => {
  await page.goto(eggs);
  await page.getByRole('button', { name: 'Order now Steak & Eggs' }).click();
  await page.getByRole('button', { name: 'Customize' }).click();
  await expect(page.getByRole('heading', { name: 'Steak & Eggs', level: 1 })).toBeVisible();
  await expect(page.getByRole('radio', { name: 'Over Easy' })).toBeChecked();
  await expectAccessible(page);

  // Arrow keys skip the swaps, because choosing them replaces the cards.
  const noEggs = page.getByRole('radio', { name: 'No Eggs' });
  await page.getByRole('radio', { name: 'Scrambled Egg Whites' }).press('ArrowRight');
  await expect(noEggs).toBeChecked();
  // From the last choice that isn't a swap, the arrow goes round to the first one.
  await noEggs.press('ArrowRight');
  await expect(page.getByRole('radio', { name: 'Over Easy' })).toBeChecked();

  await page.getByText('Cheese', { exact: true }).click();
  // The button works although a choice is missing. Instead of adding the dish, it names the group,
  // scrolls to it and moves the focus there.
  await page.getByRole('button', { name: 'Add to Bag – $18.50' }).click();
  const missing = page.getByRole('group', { name: 'How Do You Like Your Steak?' });
  await expect(page.getByRole('alert')).toHaveText('One more thing: How Do You Like Your Steak?');
  await expect(missing).toBeInViewport();
  await expect(missing.getByRole('radio').first()).toBeFocused();
  await expectAccessible(page);

  await missing.getByText('Well Done').click();
  await page.getByLabel('Add Instructions').fill('Sauce on the side');
  await page.getByRole('button', { name: 'Add to Bag' }).click();
  await expect(page).toHaveURL('/location/market-street/menu');
  await expect(page.getByText('Steak & Eggs has been added to your bag!')).toBeVisible();
  await expect(page.getByRole('link', { name: 'My Bag' })).toHaveText('1');

  await page.getByRole('link', { name: 'View bag' }).click();
  await page.getByRole('link', { name: 'Edit Steak & Eggs' }).click();
  await expect(page.getByRole('radio', { name: 'Well Done' })).toBeChecked();
  await expect(page.getByLabel('Edit Instructions')).toHaveValue('Sauce on the side');
  await page.getByText('Medium Rare').click();
  await page.getByRole('button', { name: 'Update Item' }).click();
  await expect(page).toHaveURL('/order/my-bag');
  // Only the steak was changed. The preselected eggs and the added cheese have to survive the trip
  // through the bag.
  await expect(page.getByText('Over Easy, Cheese, Medium Rare')).toBeVisible();
});

test('adding right after opening a link scrolls the missing group fully into view', async ({
  page,
  topPage,
  platform,
}) => {
  // With two seconds for the new basket, the tap below can come before it exists.
  platform.faults.add({ method: 'POST', path: '/api/olo/baskets/create', delayMs: 2000 });
  await page.goto(`${eggs}/steak-eggs`);
  const add = topPage.locator('app-add-bar .btn--primary');
  await add.waitFor();
  // Reads the text once. An assertion that retries could give the page time to settle, and the
  // early tap is the point of this test.
  expect(await add.textContent()).toContain('Add to Bag');
  await add.click();

  const missing = topPage.getByRole('group', { name: 'How Do You Like Your Steak?' });
  await expect(missing.getByRole('radio').first()).toBeFocused();
  // Being in the viewport isn't enough, because a bar could cover the heading. `elementFromPoint`
  // returns the topmost element, and one pixel inward is surely within the box.
  const isUncovered = await missing
    .getByRole('button')
    .first()
    .evaluate((heading) => {
      const { x, y } = heading.getBoundingClientRect();
      return heading.contains(document.elementFromPoint(x + 1, y + 1));
    });
  expect(isUncovered).toBe(true);
});

test('options that take seven seconds appear, although another request would fail', async ({
  page,
  topPage,
}) => {
  await page.clock.install();
  // Resolves with the first request for options and leaves it open until the test lets it go.
  const slow = new Promise<Route>((resolve) => page.route('**/modifiers*', resolve));
  await page.goto(`${eggs}/steak-eggs`);
  const options = await slow;
  // Playwright asks the newest route first, so a repeated request gets the 503. The test only
  // passes if the app still waits for the first one after seven seconds.
  await page.route('**/modifiers*', (route) => route.fulfill({ status: 503 }));
  await page.clock.fastForward(7000);
  await options.fallback();

  await topPage.getByText('Well Done').click();
  await expect(topPage.getByRole('radio', { name: 'Well Done' })).toBeChecked();
});

test('on a phone held sideways, the name is always in view, and small scrolls stay', async ({
  page,
  topPage,
}) => {
  await page.setViewportSize({ width: 844, height: 390 });
  await page.goto(`${eggs}/steak-eggs`);
  const name = topPage.getByRole('heading', { name: 'Steak & Eggs' });
  await expect(name).toBeInViewport({ ratio: 1 });
  await expect(topPage.getByRole('radio', { name: 'Over Easy' })).toBeChecked();

  // Measures from the top of the viewport, so scrolling down by 40 pixels lowers the value by 40.
  const topOfName = async () => (await name.boundingBox())!.y;
  const before = await topOfName();
  // The wheel scrolls what is under the mouse, so the mouse has to be over the page first.
  await page.mouse.move(400, 100);
  await page.mouse.wheel(0, 40);
  await expect.poll(topOfName).toBe(before - 40);
  // Snapping would start now.
  await page.waitForTimeout(500);
  // The poll above proves that the scroll arrived, and this check that nothing has pulled it back
  // since.
  expect(await topOfName()).toBe(before - 40);

  await page.mouse.wheel(0, 40);
  // After 80 pixels in total, the text in the header has to be fully visible.
  await expect(topPage.locator('header p')).toHaveCSS('opacity', '1');
});

test('a lunch product in the morning offers to change the order time', async ({
  page,
  topPage,
}) => {
  await page.goto('/location/market-street/menu/lunch/turkey-club');
  await expect(topPage.getByText('Served Everyday, 11:00 AM to Close')).toBeVisible();
  await expectAccessible(page);

  await topPage.getByRole('button', { name: 'Change Order Time' }).click();
  await page.getByRole('button', { name: 'Schedule Ahead' }).click();
  // Has to be after 11:00 AM, when lunch starts. Only then does Add to Bag take the place of
  // Change Order Time.
  await page.getByLabel('Time', { exact: true }).selectOption('12:30 PM');
  await page.getByRole('button', { name: 'Save' }).click();
  await topPage.getByRole('button', { name: 'Add to Bag' }).click();
  await expect(page.getByRole('link', { name: 'My Bag' })).toHaveText('1');
});

test('going back or adding a product returns to the filtered menu', async ({ page, topPage }) => {
  const vegan = '/location/market-street/menu?filter=vegan';
  await page.goto(vegan);
  // The second round starts where the first one ended, so it also needs the filtered list to be
  // back.
  for (const way of ['Back', 'Add to Bag']) {
    await topPage.getByRole('button', { name: 'Order now Avocado Toast' }).click();
    await page.getByRole('button', { name: 'Customize' }).click();
    await topPage.getByRole('button', { name: way }).click();
    await expect(page).toHaveURL(vegan);
    await expect(topPage.getByRole('button', { name: /^Order now/ })).toHaveCount(2);
  }
});
