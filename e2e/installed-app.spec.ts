import { expect, test } from './testing/test.ts';

test('greets new guests once', async ({ page, topPage, phone }) => {
  await page.goto('/');
  await expect(page).toHaveURL(/\/home\/onboarding$/);
  await expect.poll(() => phone.calls('SplashScreen', 'hide')).toHaveLength(1);
  await topPage.getByRole('link', { name: 'Continue as guest' }).click();
  await expect(topPage.getByRole('heading', { name: 'Good Morning!' })).toBeVisible();

  await page.goto('/');
  await expect(topPage.getByRole('heading', { name: 'Good Morning!' })).toBeVisible();
  await phone.send('App', 'appStateChange', { isActive: false });
  await phone.send('App', 'appStateChange', { isActive: true });
  // The keyboard goes, and the screen is as bright as its owner likes it.
  await expect.poll(() => phone.calls('ScreenBrightness', 'setBrightness')).toHaveLength(1);
});
