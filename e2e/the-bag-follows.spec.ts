/*
 * Follows a bag and a delivery through the app while the customer visits the menus of several
 * restaurants. The tests open menus by URL or through the finder, and judge by the count on the
 * bag's link, the messages and the bag page. Within a test, each step builds on the bag that the
 * previous one left behind.
 */
import { addDish, expect, test } from './testing/test.ts';

const menuOf = (slug: string) => `/location/${slug}/menu`;

test('the bag comes along to another menu, and stays whole where it cannot', async ({
  page,
  topPage,
  allowLocation,
}) => {
  const bag = page.getByRole('link', { name: 'My Bag' });
  const question = page.getByText('Start a New Bag?');
  await allowLocation();
  await page.goto(`${menuOf('market-street')}/sides`);
  await expect(bag).toBeVisible();
  await addDish(page, 'Bacon');
  await expect(bag).toHaveText('1');

  await test.step('to a restaurant chosen in the finder', async () => {
    await page.goto('/location/change');
    const foundryRow = topPage.locator('app-custom-location-card', { hasText: 'Foundry Row' });
    await foundryRow.getByRole('button', { name: 'Browse Menu' }).click();
    await topPage.getByRole('link', { name: 'Sides', exact: true }).last().click();
    await addDish(page, 'Fruit Cup');
    // Two means that the bacon from Market Street came along; a new bag would show 1.
    await expect(bag).toHaveText('2');
  });

  await test.step('not to one that no bag can move to', async () => {
    await page.goto(`${menuOf('old-mill')}/sides`);
    await addDish(page, 'Bacon');
    await expect(question).toBeVisible();
    await page.getByRole('button', { name: 'Keep My Bag' }).click();
    await expect(question).toBeHidden();
    await expect(bag).toHaveText('2');

    // Keeping the bag closes only the question. The dish is still open, so it can be added again
    // to get the same question and give the other answer.
    await page.getByRole('button', { name: 'Add to Bag' }).click();
    await page.getByRole('button', { name: 'Start a New Bag' }).click();
    // The two earlier items are gone, and only the new bacon counts.
    await expect(bag).toHaveText('1');
  });
});

test('a tab shows where another one has taken the bag', async ({ page, topPage, context }) => {
  const bag = page.getByRole('link', { name: 'My Bag' });
  await page.goto(`${menuOf('market-street')}/sides`);
  await expect(bag).toBeVisible();
  await addDish(page, 'Bacon');
  await expect(bag).toHaveText('1');

  const other = await context.newPage();
  // Starts to wait before the navigation, because the response can arrive while the page is still
  // loading.
  const moved = other.waitForResponse('**/transfer');
  await other.goto(menuOf('foundry-row'));
  await moved;

  // This tab still shows Market Street's menu. Adding a dish there makes it notice the move and go
  // to the bag's new restaurant.
  await addDish(page, 'Fruit Cup');
  await expect(page.getByText('Your bag is at Foundry Row now.')).toBeVisible();
  await expect(page).toHaveURL(menuOf('foundry-row'));
  await expect(topPage.getByText('ENTRÉES')).toBeVisible();
});

test('a delivery outlasts a look at another menu, and an address that nobody comes to', async ({
  page,
  topPage,
}) => {
  // Stops at the chosen suggestion, because only an address within reach leads on to `Continue`.
  const deliverTo = async (address: string) => {
    await page.goto('/order/actions/delivery');
    const search = topPage.getByRole('combobox', { name: 'Enter a new delivery address' });
    await search.fill(address);
    await search.press('Enter');
    await topPage.getByRole('option', { name: address }).click();
  };
  const read = async (news: string) => {
    await expect(page.getByText(news)).toBeVisible();
    await page.getByRole('button', { name: 'Okay' }).click();
    // Waits until the message is gone, so that it can't be in the way of the next step.
    await expect(page.getByText(news)).toBeHidden();
  };
  const facts = topPage.locator('app-order-facts');

  await page.goto(`${menuOf('market-street')}/sides`);
  await addDish(page, 'Bacon');
  await deliverTo('12 Tailor St');
  await page.getByRole('button', { name: 'Continue' }).click();
  await expect(page).toHaveURL(menuOf('market-street'));

  // Lantern Hill can't take over the delivery, but the address has to survive the visit: back at
  // Market Street, it applies again without being entered anew.
  await page.goto(menuOf('lantern-hill'));
  await read("Lantern Hill can't deliver to your address.");
  await page.goto(menuOf('market-street'));
  await read('Market Street delivers your order to 12 Tailor St now.');

  await deliverTo('3 Mill Race');
  await expect(topPage.getByText('Delivery is not available to this address.')).toBeVisible();
  // The rejected address must not replace the previous one, so the bag still names Tailor St and
  // Market Street.
  await page.goto('/order/my-bag');
  await expect(facts).toContainText('12 Tailor St');
  await expect(facts).toContainText('From Market Street');
});
