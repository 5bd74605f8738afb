import { expect, test } from './testing/test.ts';

// It is tomorrow there already; all that guests read and choose is the restaurant's time.
test.use({ timezoneId: 'Pacific/Kiritimati' });

test('a restaurant that is closed today takes an order for tomorrow', async ({
  page,
  topPage,
  allowLocation,
}) => {
  await allowLocation();
  await page.goto('/order');

  const lanternHill = topPage.locator('app-custom-location-card', { hasText: 'Lantern Hill' });
  await expect(lanternHill).toContainText('Opens tomorrow at 8:00 AM');
  await lanternHill.getByRole('button', { name: 'Start an Order' }).click();
  await expect(page.getByRole('button', { name: 'Close modal' })).toBeVisible();
  await page.getByRole('button', { name: 'Place future day order' }).click();

  await expect(page.getByText('Online ordering starts at 8:15 AM tomorrow')).toBeVisible();
  await expect(page.getByRole('radio', { name: 'ASAP' })).toBeDisabled();
  await expect(page.getByLabel('Date')).toHaveValue('Tomorrow, March 11th');
  await page.getByLabel('Time', { exact: true }).selectOption('9:30 AM');
  await page.getByRole('button', { name: 'Continue' }).click();

  await expect(page).toHaveURL(/\/location\/lantern-hill\/menu$/);
});
