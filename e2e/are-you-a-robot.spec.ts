import { expect, test } from './testing/test.ts';

test('a guest whom the platform takes for a robot says no, and goes on', async ({
  page,
  topPage,
  platform,
}) => {
  // The page asks before the app does, and has nobody to show a challenge to.
  platform.faults.add({
    ...{ method: 'GET', path: '/api/stores/*', status: 403, times: 2 },
    ...{ headers: { 'cf-mitigated': 'challenge' }, body: { message: 'Are you human?' } },
  });
  await page.goto('/location/market-street/menu');
  await page.getByRole('link', { name: 'I am a person', exact: true }).click();
  await expect(page).toHaveURL('/location/market-street/menu');
  await expect(topPage.getByRole('link', { name: 'Sides' }).first()).toBeVisible();
});
