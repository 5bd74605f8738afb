/*
 * Orders at a restaurant that has closed for the day, once through the finder and once by adding a
 * dish from its menu. Both paths lead to the choice of 9:30 AM and Continue. The first then lands
 * on the menu, and the second completes the pending dish, so that the bag counts one.
 */
import { addDish, expect, test } from './testing/test.ts';

// In this time zone it is already tomorrow, but guests must see the restaurant's time.
test.use({ timezoneId: 'Pacific/Kiritimati' });

/** Returns the left edge of the text. */
function startOf(element: Element): number {
  const text = document.createRange();
  text.selectNodeContents(element);
  // Wrapped text has one rectangle per line, and the leftmost line counts. Lines that start at
  // 40.4 and 32.2 give 32. Rounding keeps fractions of a pixel from deciding the comparison.
  return Math.min(...Array.from(text.getClientRects(), ({ left }) => Math.round(left)));
}

test('a restaurant that is closed today accepts an order for tomorrow', async ({
  page,
  topPage,
  allowLocation,
}) => {
  await allowLocation();
  await page.goto('/order');

  const lanternHill = topPage.locator('app-custom-location-card', { hasText: 'Lantern Hill' });
  const opening = lanternHill.getByText('Opens tomorrow at 8:00 AM');
  await expect(opening).toBeVisible();
  // Large text wraps. Text that starts left of the address would be cut off.
  await page.addStyleTag({ content: 'html { font-size: 200% }' });
  const address = lanternHill.getByText('5 Lantern Hill');
  expect(await opening.evaluate(startOf)).toBeGreaterThanOrEqual(await address.evaluate(startOf));
  await lanternHill.getByRole('button', { name: 'Start an Order' }).click();
  await expect(page.getByRole('button', { name: 'Close modal' })).toBeVisible();
  await page.getByRole('button', { name: 'Place future day order' }).click();

  await expect(page.getByText('Online ordering starts at 8:15 AM tomorrow')).toBeVisible();
  await expect(page.getByRole('radio', { name: 'ASAP' })).toBeDisabled();
  // For the restaurant, today is March 10th. Counted from the browser's time zone, where the 11th
  // has already begun, tomorrow would be the 12th.
  await expect(page.getByLabel('Date')).toHaveValue('Tomorrow, March 11th');
  await page.getByLabel('Time', { exact: true }).selectOption('9:30 AM');
  await page.getByRole('button', { name: 'Continue' }).click();

  await expect(page).toHaveURL(/\/location\/lantern-hill\/menu$/);
});

test('adding the first product at a closed restaurant asks for the order time', async ({
  page,
  topPage,
}) => {
  // This path skips the finder, so no order time has been chosen when the dish is added.
  await page.goto('/location/lantern-hill/menu/sides');
  await addDish(page, 'Bacon');
  await page.getByRole('dialog', { name: 'Order Time' }).waitFor();
  await page.getByLabel('Time', { exact: true }).selectOption('9:30 AM');
  await page.getByRole('button', { name: 'Continue' }).click();

  await expect(page.getByRole('link', { name: 'My Bag' })).toHaveText('1');
  await expect(topPage.getByRole('button', { name: 'Order now Bacon' })).toBeVisible();
});
