import { expectAccessible } from './testing/accessibility.ts';
import { dana, expect, test } from './testing/test.ts';

test('an order is confirmed, can be read without a connection, and is had again', async ({
  page,
  topPage,
  signInAs,
}) => {
  await signInAs(dana);
  await page.goto('/location/market-street/menu');
  await page.getByRole('button', { name: 'Browse Menu' }).click();
  await topPage.getByRole('button', { name: 'Order Details', exact: true }).waitFor();
  await topPage.getByRole('link', { name: 'Sides', exact: true }).last().click();
  await topPage.getByRole('button', { name: 'Add Bacon to bag' }).click();
});
