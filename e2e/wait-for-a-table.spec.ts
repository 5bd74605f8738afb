import { expect, test } from './testing/test.ts';

test('a guest gets in line, learns that the table is taken care of, and leaves again', async ({
  page,
  topPage,
  platform,
  allowLocation,
}) => {
  await allowLocation();
  await page.goto('/waitlist');
  const marketStreet = topPage.locator('app-custom-location-card', { hasText: 'Market Street' });
  await expect(marketStreet).toContainText('min wait');
  const oldMill = topPage.locator('app-custom-location-card', { hasText: 'Old Mill' });
  await expect(oldMill.getByRole('button', { name: 'No Waitlist Here' })).toBeDisabled();
  await marketStreet.getByRole('button', { name: 'Get In Line' }).click();

  await topPage.getByRole('button', { name: 'Increase Quantity' }).click();
  await topPage.getByRole('button', { name: 'High Chair' }).click();
  await topPage.getByLabel('First Name').fill('Eva');
  await topPage.getByLabel('Last Name').fill('Lee');
  await topPage.getByLabel('Email').fill('eva@example.com');
  // The host's machine can't reach this one.
  await topPage.getByLabel('Phone').fill('2175550100');
  await topPage.getByRole('button', { name: 'Get In Line' }).click();
  await expect(topPage.getByText('Please enter a valid Phone Number')).toBeVisible();
  await topPage.getByLabel('Phone').fill('2175550143');
  await topPage.getByRole('button', { name: 'Get In Line' }).click();

  await expect(page).toHaveURL(/\/waitlist\/confirm$/);
  await expect(topPage.getByRole('heading', { level: 1 })).toHaveText(/waitlist, Eva!/);
  await expect(topPage).toContainText('Party of 3');
  await expect(topPage).toContainText('Highchair');

  // Whoever waits finds their way back from anywhere.
  await page.goto('/waitlist');
  await expect(page).toHaveURL(/\/waitlist\/confirm$/);

  platform.faults.add({
    method: 'DELETE',
    path: '/api/olo-engage/guest/waitlist/*',
    status: 500,
    times: 1,
  });
  await topPage.getByRole('button', { name: 'Cancel Wait' }).click();
  await page.getByRole('button', { name: 'Yes, Cancel Wait' }).click();
  await page.getByRole('button', { name: 'Ok', exact: true }).click();
  await expect(topPage).toContainText('Party of 3');

  await topPage.getByRole('button', { name: 'Cancel Wait' }).click();
  await page.getByRole('button', { name: 'Yes, Cancel Wait' }).click();
  await expect(page).toHaveURL(/\/waitlist\/form$/);
  await expect(page.getByText("You're no longer on the waitlist.")).toBeVisible();
  await expect(topPage.getByLabel('First Name')).toHaveValue('Eva');

  // The next party has its brunch while the phone lies on the table.
  const joined = page.waitForResponse('**/guest/waitlist');
  await topPage.getByRole('button', { name: 'Get In Line' }).click();
  const { party } = (await (await joined).json()) as { party: { id: string } };
  await expect(page).toHaveURL(/\/waitlist\/confirm$/);
  platform.waitlist.change(party.id, { status: 'SEATED' });
  await page.evaluate(() => document.dispatchEvent(new Event('visibilitychange')));
  await expect(page).toHaveURL(/\/waitlist\/form$/);
});
