import { expect, test } from './testing/test.ts';

test('a guest nearby orders for pickup as soon as possible', async ({
  page,
  topPage,
  allowLocation,
}) => {
  await allowLocation();
  await page.goto('/order');

  const marketStreet = topPage.locator('app-custom-location-card', { hasText: 'Market Street' });
  await marketStreet.getByRole('button', { name: 'Start an Order' }).click();

  await expect(page.getByRole('heading', { name: 'Order Time' })).toBeVisible();
  await expect(page.getByRole('radio', { name: 'ASAP' })).toBeChecked();
  await page.getByRole('button', { name: 'Continue' }).click();

  await expect(page).toHaveURL(/\/location\/market-street\/menu$/);
});
