import { dana, expect, test } from './testing/test.ts';

test('a user can order at the favorite restaurant without searching', async ({
  page,
  topPage,
  signInAs,
}) => {
  await signInAs(dana);
  await page.goto('/order');

  await expect(page.getByRole('heading', { name: 'Confirm Pickup Location' })).toBeVisible();
  await expect(page.getByText('40 Market St').last()).toBeVisible();
  // The finder below the modal must fit large text.
  await page.addStyleTag({ content: 'html { font-size: 200% }' });
  await expect(topPage.locator('#favorites-tab')).toBeInViewport({ ratio: 1 });
  await page.getByRole('button', { name: 'Start a Pickup Order' }).click();

  await expect(page.getByRole('heading', { name: 'Order Time' })).toBeVisible();
  await page.getByRole('button', { name: 'Continue' }).click();
  await expect(page).toHaveURL(/\/location\/market-street\/menu$/);
});

test('going back closes the question for the restaurant and stays on the home page', async ({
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

test('a modal that opens by itself ignores taps meant for the page', async ({ page, signInAs }) => {
  await signInAs(dana);
  await page.goto('/order', { waitUntil: 'domcontentloaded' });
  // Extends the time in which the modal ignores taps.
  const moment = await page.addStyleTag({
    content: 'ion-modal > * { animation-play-state: paused !important }',
  });
  const start = page.getByRole('button', { name: 'Start a Pickup Order' });
  await (await start.elementHandle())!.waitForElementState('stable');
  const { x, y } = (await start.boundingBox())!;
  await page.mouse.click(x + 20, y + 10);
  await page.waitForTimeout(500);
  await expect(start).toBeVisible();

  await moment.evaluate((style) => (style as HTMLElement).remove());
  await start.click();
  await expect(page.getByRole('heading', { name: 'Order Time' })).toBeVisible();
});
