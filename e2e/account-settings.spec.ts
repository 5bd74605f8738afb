/*
 * Checks the account page in a real browser: one test changes each setting in turn, the other
 * signs out in a second tab. The steps of the first test share one page and build on each other,
 * so they can't be reordered or run alone. The last step reloads the page to prove that the
 * changes were stored and not just shown.
 */
import { expectAccessible } from './testing/accessibility.ts';
import { dana, expect, test } from './testing/test.ts';

test('a user can change the account settings', async ({ page, topPage, signInAs }) => {
  await signInAs(dana);
  await page.goto('/account/settings');
  // A locator searches again at each check, so this one counts all notices on the page at that
  // time. The steps expect 1, 2 and 3, which means that earlier notices must still be there when
  // the next appears.
  const saved = topPage.getByRole('status').filter({ hasText: 'updated' });

  await test.step('changes the name', async () => {
    await expect(topPage.getByText('Dana Reyes')).toBeVisible();
    await expectAccessible(page);
    await topPage.getByRole('button', { name: 'Edit my info' }).click();
    await page.getByRole('textbox', { name: 'First Name' }).fill('Danielle');
    // Without `exact`, the name would also match longer labels that contain "Save".
    await page.getByRole('button', { name: 'Save', exact: true }).click();
    // Only the first name was filled in, so the old last name must survive the change.
    await expect(topPage.getByText('Danielle Reyes')).toBeVisible();
    await expect(saved).toHaveCount(1);
  });

  await test.step('turns off emails', async () => {
    // The box starts out checked, so this click clears it. The last step makes sure that it stays
    // that way.
    await topPage.getByText('Yes, send me emails').click();
    await expect(saved).toHaveCount(2);
  });

  await test.step('chooses another restaurant', async () => {
    await topPage.getByRole('button', { name: 'Edit my Mornvale' }).click();
    // The page can have more than one combobox, and the dialog's is the last.
    await page.getByRole('combobox').last().fill('60991');
    await page.getByRole('option', { name: 'Quillhaven, IL' }).click();
    await page.getByRole('button', { name: 'Foundry Row' }).click();
    await expect(topPage.getByText('9 Foundry Row')).toBeVisible();
    await expect(saved).toHaveCount(3);
  });

  await test.step('removes an address', async () => {
    await topPage.getByRole('button', { name: 'Remove 8 Ferry Lane' }).click();
    await page.getByRole('button', { name: 'Yes, Remove it' }).click();
    await expect(topPage.getByText('8 Ferry Lane')).toBeHidden();
  });

  await test.step('sees the changes after a reload', async () => {
    await page.reload();
    await expect(topPage.getByText('Danielle Reyes')).toBeVisible();
    await expect(topPage.getByText('9 Foundry Row')).toBeVisible();
    await expect(topPage.getByRole('checkbox', { name: 'Yes, send me emails' })).not.toBeChecked();
    // A hidden check also passes while the page is still empty. The checks above wait for the
    // loaded content, so this one must come after them.
    await expect(topPage.getByText('8 Ferry Lane')).toBeHidden();
  });
});

test('signing out in one tab signs out the others', async ({
  context,
  page,
  topPage,
  signInAs,
}) => {
  await signInAs(dana);
  await page.goto('/account/settings');
  await expect(topPage.getByText('Dana Reyes')).toBeVisible();

  // Pages of one context share cookies and storage, so the second tab is signed in without another
  // `signInAs`.
  const other = await context.newPage();
  await other.goto('/account/settings');
  await other.getByRole('button', { name: 'Log Out' }).click();
  await other.getByRole('button', { name: 'Yes, Logout' }).click();

  // Nothing is clicked or reloaded in the first tab. It has to notice the sign-out in the other
  // one and leave the account page by itself.
  await expect(page).toHaveURL(/\/home$/);
  await expect(page.getByText('Dana')).toHaveCount(0);
});
