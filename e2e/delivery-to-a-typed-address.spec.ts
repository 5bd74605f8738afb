import { expect, test } from './testing/test.ts';

test('the nearest restaurant that comes that far delivers to a typed address', async ({
  page,
  topPage,
}) => {
  await page.goto('/order');
  await page.emulateMedia({ forcedColors: 'active' });
  const delivery = topPage.getByRole('button', { name: 'Delivery' });
  await delivery.click();
  // Its colour alone would not tell that it is chosen.
  await expect(delivery).toHaveCSS('outline-style', 'solid');

  const address = topPage.getByRole('combobox', { name: 'Enter a new delivery address' });
  await address.fill('3 Mill Race');
  await address.press('Enter');
  await topPage.getByRole('option', { name: '3 Mill Race, Harrowby' }).click();
  await expect(topPage.getByText('Delivery is not available to this address.')).toBeVisible();

  // Two nearer restaurants refuse this one.
  await address.fill('8 Ferry');
  await address.press('Enter');
  await topPage.getByRole('option', { name: '8 Ferry Lane' }).click();
  await expect(page.getByRole('heading', { name: 'Order Time' })).toBeVisible();
  await expect(page.getByText('8 Ferry Lane', { exact: true })).toBeVisible();
  await page.getByRole('button', { name: 'Continue' }).click();

  await expect(page).toHaveURL(/\/location\/statehouse-road\/menu$/);
});

test('who tells where they are only confirms the address', async ({
  page,
  topPage,
  allowLocation,
}) => {
  await allowLocation();
  await page.goto('/order/actions/delivery');
  const address = topPage.getByRole('combobox', { name: 'Enter a new delivery address' });
  await expect(address).toHaveValue(/, Quillhaven/);
  await test.step('or types another in its place', async () => {
    await address.click();
    await page.keyboard.type('12 Tailor St');
    await expect(address).toHaveValue('12 Tailor St');
    await page.reload();
    await expect(address).toHaveValue(/, Quillhaven/);
  });
  await topPage.getByRole('option').first().click();
  await expect(page.getByRole('heading', { name: 'Order Time' })).toBeVisible();
});
