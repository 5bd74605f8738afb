import { expect, test } from './testing/test.ts';

test('a guest who passes a bot challenge returns to the page', async ({
  page,
  topPage,
  platform,
}) => {
  // The first 403 goes to the prefetch, which can't show a challenge, and the second to the app.
  platform.faults.add({
    ...{ method: 'GET', path: '/api/stores/*', status: 403, times: 2 },
    ...{ headers: { 'cf-mitigated': 'challenge' }, body: { message: 'Are you human?' } },
  });
  await page.goto('/location/market-street/menu');
  await page.getByRole('link', { name: 'I am a person', exact: true }).click();
  await expect(page).toHaveURL('/location/market-street/menu');
  await expect(topPage.getByRole('link', { name: 'Sides' }).first()).toBeVisible();
});
