import { expect, test } from './testing/test.ts';

test('a guest can start an ASAP pickup order at a nearby restaurant', async ({
  page,
  topPage,
  allowLocation,
}) => {
  await allowLocation();
  await page.goto('/order');

  const marketStreet = topPage.locator('app-custom-location-card', { hasText: 'Market Street' });
  await marketStreet.getByRole('button', { name: 'Start an Order' }).click();

  await expect(page.getByRole('heading', { name: 'Order Time' })).toBeVisible();
  const asap = page.getByRole('radio', { name: 'ASAP' });
  await expect(asap).toBeChecked();
  // High contrast mode removes colors, but the selected ring must still look different.
  await page.emulateMedia({ forcedColors: 'active' });
  const ring = page.locator('label', { has: asap }).locator('.radio-wrapper__check');
  const chosen = await ring.screenshot();
  await page.getByRole('radio', { name: 'Later' }).check({ force: true });
  expect(await ring.screenshot()).not.toEqual(chosen);
  await asap.check({ force: true });
  await page.getByRole('button', { name: 'Continue' }).click();

  await expect(page).toHaveURL(/\/location\/market-street\/menu$/);
});
