import { dana, expect, test } from './testing/test.ts';

test('a user orders at the favourite restaurant without looking for it', async ({
  page,
  topPage,
  signInAs,
}) => {
  await signInAs(dana);
  await page.goto('/order');

  await expect(page.getByRole('heading', { name: 'Confirm Pickup Location' })).toBeVisible();
  await expect(page.getByText('40 Market St').last()).toBeVisible();
  // Below the question, the finder has room for large text.
  await page.addStyleTag({ content: 'html { font-size: 200% }' });
  await expect(topPage.locator('#favorites-tab')).toBeInViewport({ ratio: 1 });
  await page.getByRole('button', { name: 'Start a Pickup Order' }).click();

  await expect(page.getByRole('heading', { name: 'Order Time' })).toBeVisible();
  await page.getByRole('button', { name: 'Continue' }).click();
  await expect(page).toHaveURL(/\/location\/market-street\/menu$/);
});

test('home asks for the restaurant, too, and a step back answers with no', async ({
  page,
  signInAs,
}) => {
  await signInAs(dana);
  await page.goto('/');
  await page.getByRole('link', { name: 'Order Now' }).first().click();
  const question = page.getByRole('heading', { name: 'Confirm Pickup Location' });
  await expect(question).toBeVisible();
  await page.goBack();
  await expect(question).toBeHidden();
  await expect(page).toHaveURL('/home');
});
