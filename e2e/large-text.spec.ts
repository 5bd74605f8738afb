/*
 * Checks on phone projects that button labels still fit when only the text is doubled. The test
 * visits three pages, waits on each for buttons that show it has rendered, and then expects the
 * list of overflowing labels to be empty, so a failure names the buttons concerned.
 */
import type { Page } from '@playwright/test';
import { expect, test } from './testing/test.ts';

test.use({ isMobile: true });
test.skip(({ hasTouch }) => !hasTouch, 'Only phones enlarge the text without its surroundings.');

/** Returns the buttons that are too small for text of double size, which phones can be set to. */
async function findOverflows(page: Page): Promise<string[]> {
  // The style belongs to the current document and is gone after the next goto, so this must run
  // again on each page.
  await page.evaluate(() => document.body.style.setProperty('text-size-adjust', '200%'));
  return page.locator('button:visible:not(:has(.visually-hidden))').evaluateAll((buttons) =>
    buttons
      .filter((button) => {
        // The range measures the contents as laid out, which can be larger than the button's own
        // box. Text 120 wide in a button 100 wide is reported, while equal sizes pass.
        const content = document.createRange();
        content.selectNodeContents(button);
        const [text, box] = [content, button].map((part) => part.getBoundingClientRect());
        return text!.width > box!.width || text!.height > box!.height;
      })
      .map(({ textContent }) => textContent.trim()),
  );
}

test('large text fits into its buttons', async ({ page, topPage, allowLocation }) => {
  await allowLocation();
  await page.goto('/order');
  const marketStreet = topPage.locator('app-custom-location-card', { hasText: 'Market Street' });
  await marketStreet.getByRole('button', { name: 'Start an Order' }).click();
  await expect(page.getByRole('button', { name: 'Select time for' })).toHaveCount(6);
  expect(await findOverflows(page)).toEqual([]);

  await page.goto('/waitlist/form');
  await topPage.getByRole('button', { name: 'High Chair' }).waitFor();
  expect(await findOverflows(page)).toEqual([]);

  await page.goto('/location/market-street/menu');
  await topPage.getByRole('button', { name: 'Filter by Lifestyle' }).click();
  await page.getByRole('button', { name: 'Vegetarian' }).waitFor();
  expect(await findOverflows(page)).toEqual([]);
});
