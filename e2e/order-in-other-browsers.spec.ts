import { test } from './testing/other-browsers.ts';
import { expect } from './testing/test.ts';

test('a guest can order a dish from a link and reload on the way', async ({ otherPage: page }) => {
  await page.open('/location/market-street/menu/sides/bacon');
  await page.click('Add to Bag');
  await page.click('My Bag');
  await page.click('Checkout - $5.81');
  await page.fill('First Name', 'Eva');
  await page.reload();
  await page.fill('Last Name', 'Lee');
  await page.fill('Email', 'eva@example.com');
  await page.fill('Phone', '2175550166');
  await page.fill('Credit card', '4111111111111111');
  await page.fill('Expiration date', '0529');
  await page.fill('CVV', '123');
  await page.fill('Zip', '60991');
  await page.click('Place Order');
  await expect.poll(() => page.text()).toMatch(/Thanks for your order, Eva!/i);

  await page.reload();
  await expect.poll(() => page.text()).toMatch(/Thanks for your order, Eva!/i);
  expect(await page.errors()).toBe('');
});
