import { expect, test } from './testing/test.ts';

test('an unknown address leads back to ordering', async ({ page }) => {
  await page.goto('/not-an-address');
  await expect(page.getByRole('heading', { name: 'Page Not Found' })).toBeVisible();
  await page.getByRole('link', { name: 'Start Order' }).click();
  await expect(page).toHaveURL(/\/order$/);
});
