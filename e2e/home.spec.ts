import { expectAccessible } from './testing/accessibility.ts';
import { dana, expect, test } from './testing/test.ts';

test('a new guest sees the home page and can start an order', async ({
  page,
  topPage,
  platform,
}) => {
  await page.goto('/');

  await expect(topPage.getByRole('heading', { name: 'Good Morning!' })).toBeVisible();
  await expect(topPage.getByRole('heading', { name: 'The harvest is in' })).toBeVisible();
  await expect(topPage.getByRole('timer')).toContainText('09 days');
  // The page prefetches the data, and the app reuses the response.
  expect(await page.evaluate(() => 'earlyAnswers' in window)).toBe(true);
  const { requests } = platform.journal;
  expect(requests.filter(({ url }) => url.includes('CountdownTimer'))).toHaveLength(1);
  await expectAccessible(page);

  await topPage.getByRole('button', { name: 'See Details' }).click();
  await expect(topPage.getByRole('heading', { name: 'Maple Squash Hash' })).toBeVisible();
  await expect(topPage.getByRole('button', { name: 'Back' })).toBeFocused();
  await expectAccessible(page);
  await topPage.getByRole('button', { name: 'Back' }).click();

  await topPage.getByRole('link', { name: 'Order Now' }).click();
  await expect(page).toHaveURL(/\/order$/);
  await expect(topPage.getByRole('heading', { name: 'Start an Order' })).toBeVisible();
});

test('a user can open their offers from a link and from the menu', async ({
  page,
  topPage,
  signInAs,
}) => {
  await signInAs(dana);
  await page.goto('/home#offersSection');

  const offers = topPage.getByRole('heading', { name: 'Your offers' });
  await expect(offers).toBeInViewport();
  // Scrolls away from the section, because content above it may still load and move it.
  await topPage
    .locator('ion-content')
    .first()
    .evaluate((content) => (content as HTMLElement & { scrollToTop(): void }).scrollToTop());
  await expect(offers).not.toBeInViewport();
  await page
    .getByRole('button', { name: /^Menu$|Dana/ })
    .first()
    .click();
  await page.getByRole('button', { name: 'Your offers' }).click();
  await expect(offers).toBeInViewport();
  await topPage.getByRole('button', { name: 'Redeem Free Juice' }).click();
  await expect(page.getByRole('button', { name: 'Start an Online Order' })).toBeVisible();
});

test('the greeting opens after the page has loaded', async ({ page, platform }) => {
  const saturday = Date.parse('2026-03-14T14:00:00Z');
  platform.reset(saturday);
  await page.goto('/');
  const greeting = page.getByRole('dialog', { name: 'Weekend mornings are busy' });
  await expect(greeting).toBeVisible();
  await page.getByRole('button', { name: 'Got it' }).click();
  await expect(greeting).toBeHidden();
});
