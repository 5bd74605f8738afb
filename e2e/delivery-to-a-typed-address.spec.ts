/*
 * Follows a delivery address from the guest's typing, the device's position or the saved list to
 * the next step of the order or an error. The app both looks up addresses and searches for
 * restaurants, and the last test controls the order in which those answers arrive.
 */
import type { Route } from '@playwright/test';
import { dana, expect, test } from './testing/test.ts';

test('a typed address starts a delivery from the nearest restaurant that serves it', async ({
  page,
  topPage,
}) => {
  await page.goto('/order');
  await page.emulateMedia({ forcedColors: 'active' });
  const delivery = topPage.getByRole('button', { name: 'Delivery' });
  await delivery.click();
  // Color alone isn't visible in high contrast mode.
  await expect(delivery).toHaveCSS('outline-style', 'solid');

  const address = topPage.getByRole('combobox', { name: 'Enter a new delivery address' });
  await address.fill('3 Mill Race');
  await address.press('Enter');
  await topPage.getByRole('option', { name: '3 Mill Race, Harrowby' }).click();
  await expect(topPage.getByText('Delivery is not available to this address.')).toBeVisible();

  // Two closer restaurants don't deliver to this address.
  await address.fill('8 Ferry');
  await address.press('Enter');
  await topPage.getByRole('option', { name: '8 Ferry Lane' }).click();
  await expect(page.getByRole('heading', { name: 'Order Time' })).toBeVisible();
  await expect(page.getByText('8 Ferry Lane', { exact: true })).toBeVisible();
  await page.getByRole('button', { name: 'Continue' }).click();

  // The restaurant in the URL is the one that delivers, not the closest one.
  await expect(page).toHaveURL(/\/location\/statehouse-road\/menu$/);
});

test('location access fills in the delivery address', async ({ page, topPage, allowLocation }) => {
  await allowLocation();
  await page.goto('/order/actions/delivery');
  const address = topPage.getByRole('combobox', { name: 'Enter a new delivery address' });
  await expect(address).toHaveValue(/, Quillhaven/);
  await test.step('typing replaces it', async () => {
    // `fill` would clear the field by itself. Real keys show that the app lets go of the suggested
    // address once the guest types.
    await address.click();
    await page.keyboard.type('12 Tailor St');
    await expect(address).toHaveValue('12 Tailor St');
    await page.reload();
    await expect(address).toHaveValue(/, Quillhaven/);
  });
  await topPage.getByRole('option').first().click();
  await expect(page.getByRole('heading', { name: 'Order Time' })).toBeVisible();
});

test('a position that arrives late does not clear an error about a saved address', async ({
  page,
  topPage,
  allowLocation,
  signInAs,
}) => {
  await signInAs(dana);
  await allowLocation();
  // Collects the lookups of the position without answering them, so the test decides when the
  // answer comes.
  const late: Route[] = [];
  await page.route('**/geocode/reverse*', (route) => void late.push(route));
  // With no restaurant nearby, any saved address leads to the error.
  await page.route('**/stores/near*', (route) => route.fulfill({ json: { restaurants: [] } }));
  await page.goto('/order/actions/delivery');
  await expect.poll(() => late.length).toBe(1);
  await topPage.getByRole('button', { name: 'Select' }).first().click();
  const message = topPage.getByText('Delivery is not available to this address.');
  await expect(message).toBeVisible();

  // Has to listen before the route is released, or the response could be missed.
  const answer = page.waitForResponse('**/geocode/reverse*');
  await late[0]!.fallback();
  await (await answer).finished();
  // The message is already there, so a check right away would pass before the late position could
  // do anything.
  await page.waitForTimeout(500);
  await expect(message).toBeVisible();
  await expect(topPage.getByRole('combobox')).toHaveValue('');
});
