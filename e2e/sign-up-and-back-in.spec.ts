import type { Page } from '@playwright/test';
import { expectAccessible } from './testing/accessibility.ts';
import { addDish, dana, expect, test } from './testing/test.ts';

const menu = '/location/market-street/menu';
/** The local platform accepts any code. */
const code = '123 456';

async function openAccountMenu(page: Page): Promise<void> {
  // Selects the collapsed button, because a menu that is still closing has an expanded one.
  await page.getByRole('banner').getByRole('button', { expanded: false }).first().click();
}

async function fillField(page: Page, field: string, text: string): Promise<void> {
  await page.getByRole('textbox', { name: field }).fill(text);
}

test('the link in a password email opens the reset form, and its token leaves the URL', async ({
  page,
  topPage,
  platform,
}) => {
  await page.goto('/account/forgot-password');
  await fillField(page, 'Email', 'dana@example.com');
  await topPage.getByRole('button', { name: 'Continue' }).click();
  await expect(topPage.getByText("You'll receive an email")).toBeVisible();

  await page.goto(platform.journal.mails[0]!.link);
  await expect(page).toHaveURL('/account/forgot-password');
  await page.reload();
  await expectAccessible(page);
  await fillField(page, 'New Password', 'Waffles-4-all');
  await fillField(page, 'Confirm Password', 'Waffles-4-all');
  await topPage.getByRole('button', { name: 'Update Password' }).click();
  await expect(topPage.getByText('Your password has been reset')).toBeVisible();
  expect(platform.users.hasPassword(platform.users.get(dana)!, 'Waffles-4-all')).toBe(true);
});

test('returning from Google signs in, but a code from elsewhere is rejected', async ({
  page,
  context,
  platform,
}) => {
  const leaveForGoogle = async () => {
    await page.goto('/account/get-started');
    await page.getByRole('button', { name: 'Continue with Google' }).click();
    await page.getByRole('heading', { name: 'Who are you?' }).waitFor();
  };
  await leaveForGoogle();
  await page.goto('/home');
  const code = platform.users.createLoginCode(platform.users.get('us-0002')!);
  await page.goto(`/oauth/callback?code=${code}`);
  await expect(page.getByText('or was started somewhere else.')).toBeVisible();

  await leaveForGoogle();
  const otherTab = await context.newPage();
  await otherTab.goto('/account/get-started');
  await fillField(otherTab, 'Phone', '217 555 0143');
  await otherTab.getByRole('button', { name: 'Continue', exact: true }).click();
  await expect(otherTab).toHaveURL(/\/account\/login$/);
  await otherTab.close();
  await page.goBack();
  await page.getByRole('button', { name: 'Continue with Google' }).waitFor();
  await page.goForward();
  const callback = page.waitForRequest('**/oauth/callback?*');
  await page.getByRole('link', { name: 'Dana Reyes' }).click();
  await expect(page).toHaveURL(/\/home$/);
  // A reload before the app has saved the user would sign them out.
  await page.waitForFunction(() => JSON.parse(localStorage['reduxStore'] ?? '{}').authentication);
  await page.goto((await callback).url());
  await expect(page).toHaveURL(/\/home$/);
  await openAccountMenu(page);
  await expect(page.getByRole('button', { name: 'Log Out' })).toBeVisible();
});

test('canceling sign-in returns to the previous page', async ({ page, topPage, context }) => {
  await page.goto(menu);
  await page.getByRole('link', { name: 'Sides', exact: true }).last().click();
  await expect(page).toHaveURL(`${menu}/sides`);
  await page.goto('/home');
  await topPage.getByRole('link', { name: 'Log In' }).click();
  await fillField(page, 'Phone', '217 555 0143');
  await topPage.getByRole('button', { name: 'Continue', exact: true }).click();
  await expect(page).toHaveURL(/\/account\/login$/);

  await test.step('after a reload, only this tab still asks for the code', async () => {
    const later = await context.newPage();
    await later.goto('/account/login');
    await expect(later).toHaveURL(/\/account\/get-started$/);
    await later.getByRole('button', { name: 'Cancel' }).click();
    await expect(later).toHaveURL('/home');
    await page.reload();
    await expect(page.getByText('(217) 555-0143')).toBeVisible();
  });

  await topPage.getByRole('button', { name: 'Cancel' }).click();
  await topPage.getByRole('button', { name: 'Cancel' }).click();
  await expect(page).toHaveURL('/home');
});

test('a reload while the guest reads the texted code opens its field again', async ({
  page,
  topPage,
}) => {
  await page.goto(`${menu}/sides`);
  await addDish(page, 'Bacon');
  await page.getByRole('link', { name: 'My Bag' }).click();
  await topPage.getByRole('button', { name: 'Checkout' }).click();
  await topPage.getByRole('button', { name: 'Log in' }).click();
  const modal = page.locator('app-sign-in-modal');
  await modal.getByLabel('Phone').fill('217 555 0143');
  await modal.getByRole('button', { name: 'Continue', exact: true }).click();
  await modal.getByText('We sent a code to (217) 555-0143.').waitFor();

  await page.reload();
  await fillField(page, 'Code', code);
  await modal.getByRole('button', { name: 'Log in' }).click();
  await expect(topPage.getByText('Dana Reyes')).toBeVisible();
  await expect(page).toHaveURL('/order/checkout');
});

test('signing up, out and in again keeps the bag', async ({ page }) => {
  await page.goto(`${menu}/sides`);
  await addDish(page, 'Bacon');
  const bag = page.getByRole('link', { name: 'My Bag' });
  await expect(bag).toHaveText('1');

  const next = page.getByRole('button', { name: 'Continue', exact: true });
  await test.step('signs up', async () => {
    await openAccountMenu(page);
    await page.getByRole('link', { name: 'Sign Up' }).click();
    await expectAccessible(page);
    await fillField(page, 'Phone', '217 555 4711');
    await next.click();

    await expect(page).toHaveURL(/\/account\/signup$/);
    await expectAccessible(page);
    await fillField(page, 'First Name', 'Ann');
    await fillField(page, 'Last Name', "O'Hara");
    await fillField(page, 'Email', 'ann@example.com');
    await page.getByRole('checkbox', { name: 'I have read' }).check({ force: true });
    await page.reload();
    await next.click();
    await expect(page.getByText('We sent a code to (217) 555-4711.')).toBeVisible();
    // A phone can reload the page while the guest reads the code in another app.
    await page.reload();
    await expect(page.getByText('We sent a code to (217) 555-4711.')).toBeVisible();
    await expectAccessible(page);
    await fillField(page, 'Code', code);
    await next.click();
  });

  await test.step('enters a birthday and returns to the menu with the bag', async () => {
    await page.getByRole('heading', { name: 'Select a Location' }).waitFor();
    await page.keyboard.press('Escape');
    await expect(page.getByRole('heading', { name: 'Add Your Birthday' })).toBeFocused();
    await page.goBack();
    await expect(page.getByRole('heading', { name: 'Finish Signup' })).toBeFocused();
    await page.goBack();
    await page.keyboard.press('Escape');
    await page.getByRole('button', { name: 'Edit My Birthday' }).click();
    await fillField(page, 'Birthday', '0229');
    await expectAccessible(page);
    await page.getByRole('button', { name: 'Save & Continue' }).click();
    await page.getByRole('button', { name: 'Finish Signup' }).click();
    await expect(page).toHaveURL(`${menu}/sides`);
    await expect(bag).toHaveText('1');
  });

  await test.step('signs out and keeps the bag', async () => {
    await openAccountMenu(page);
    await page.getByRole('button', { name: 'Log Out' }).click();
    await page.getByRole('button', { name: 'Yes, Logout' }).click();
    await openAccountMenu(page);
    await expect(page.getByRole('link', { name: 'Log In' })).toBeVisible();
    await page.keyboard.press('Escape');
    await expect(bag).toHaveText('1');
  });

  await test.step('signs in with a phone number and, after a wrong code, the right one', async () => {
    await openAccountMenu(page);
    await page.getByRole('link', { name: 'Log In' }).click();
    await fillField(page, 'Phone', '217 555 4711');
    await next.click();
    const logIn = page.getByRole('button', { name: 'Log in', exact: true }).last();
    await fillField(page, 'Code', '999999');
    await logIn.click();
    await expect(page.getByText('Please enter a valid code')).toBeVisible();
    // Typing replaces the wrong code, even between its digits.
    await page.getByRole('textbox', { name: 'Code' }).press('ArrowLeft');
    await page.keyboard.type('123456');
    await logIn.click();

    await expect(page).toHaveURL(`${menu}/sides`);
    await openAccountMenu(page);
    await expect(page.getByRole('button', { name: 'Log Out' })).toBeVisible();
  });
});

test('one step back leaves the page that a sign-in has returned to', async ({ page }) => {
  await page.goto(menu);
  await openAccountMenu(page);
  await page.getByRole('link', { name: 'Log In' }).click();
  await fillField(page, 'Phone', '217 555 0143');
  await page.getByRole('button', { name: 'Continue', exact: true }).click();
  await fillField(page, 'Code', code);
  await page.getByRole('button', { name: 'Log in', exact: true }).click();
  await expect(page).toHaveURL(menu);

  await page.goBack();
  await expect(page).toHaveURL('about:blank');
});

test('the next person can log in after a member logged out at their profile', async ({
  page,
  topPage,
  signInAs,
}) => {
  await signInAs(dana);
  await page.goto('/account');
  await topPage.getByRole('button', { name: 'Finish Signup' }).waitFor();
  await openAccountMenu(page);
  await page.getByRole('button', { name: 'Log Out' }).click();
  await page.getByRole('button', { name: 'Yes, Logout' }).click();

  await openAccountMenu(page);
  await page.locator('app-custom-navbar').getByRole('link', { name: 'Log In' }).click();
  await expect(topPage.getByLabel('Phone')).toBeVisible();
});

for (const who of ['guest', 'member']) {
  test(`the callback page of the phone app links a ${who} from the browser to the app`, async ({
    page,
    signInAs,
  }, { project }) => {
    test.skip(project.name !== 'phone', 'Only phones have the app.');
    if (who === 'member') await signInAs(dana);
    await page.goto('/oauth/callback?code=c-1&state=s-1');
    const link = page.getByRole('link', { name: 'open the app' });
    await expect(link).toHaveAttribute('href', 'ravelli://open/oauth/callback?code=c-1&state=s-1');
  });
}
