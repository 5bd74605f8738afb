/*
 * Orders a dish in a very small window and chooses a time for it. If an option, a time or a button
 * can't be scrolled into view, the test gets stuck there.
 */
import { expect, test } from './testing/test.ts';

// A laptop's screen at a browser zoom of 400%.
test.use({ viewport: { width: 320, height: 180 } });
test.skip(({ hasTouch }) => !!hasTouch, 'Phones enlarge the page without making it lower.');

test('at a browser zoom of 400%, all options, times and buttons can be reached', async ({
  page,
  topPage,
}) => {
  await page.goto('/location/market-street/menu/eggs-omelets/steak-eggs');
  await topPage.getByText('Well Done').click();
  await topPage.getByRole('button', { name: 'Add to Bag' }).click();
  await page.getByRole('link', { name: 'My Bag' }).filter({ hasText: '1' }).click();

  await topPage.getByRole('button', { name: 'Order Time' }).click();
  await page.getByRole('button', { name: 'Select time for' }).first().click();
  const save = page.getByRole('button', { name: 'Save' });
  // This is the middle of the window of 320 by 180, so the wheel scrolls whatever is open there.
  await page.mouse.move(160, 90);
  // One turn of the wheel may come too early or not reach the end, so it's repeated until the
  // whole button shows.
  await expect(async () => {
    await page.mouse.wheel(0, 1000);
    await expect(save).toBeInViewport({ ratio: 1, timeout: 500 });
  }).toPass();
  await save.click();
  await expect(topPage.getByText('Today at 9:15 AM')).toBeVisible();
});
