/*
 * Walks through a restaurant's menu by link, tap, filter and browser history, and checks what
 * shows, which URL it has, and where focus and scroll position end up. The tests share the path in
 * `menu` but not a page, so history and bag start empty in each. Several steps depend on the exact
 * number of history entries, so an additional navigation in the app or in a test can break them.
 */
import { expectAccessible } from './testing/accessibility.ts';
import { addDish, expect, test } from './testing/test.ts';

const menu = '/location/market-street/menu';

test('opening a link to a menu prefetches it before the app starts', async ({
  page,
  topPage,
  platform,
}) => {
  platform.reset(Date.now());
  await page.goto(`${menu}/sides`);
  await expect(topPage.getByRole('heading', { name: 'Sides' })).toBeVisible();

  // The app reuses the prefetched responses and doesn't repeat the requests.
  expect(await page.evaluate(() => 'earlyAnswers' in window)).toBe(true);
  const { requests } = platform.journal;
  // The journal belongs to the platform, so it counts the requests of the prefetch and of the app
  // alike. Two entries would mean that the app asked again, and none that nobody did.
  const asked = (part: string) => requests.filter(({ url }) => url.includes(part));
  expect(asked('/byslug/market-street')).toHaveLength(1);
  expect(asked('/restaurants/7001/menu')).toHaveLength(1);
});

test('a guest can browse the menu and add products', async ({ page, topPage }) => {
  await page.goto(menu);
  await expect(topPage.getByText('The harvest is in')).toBeVisible();
  await expect(page.locator('meta[name=description]')).toHaveAttribute(
    'content',
    /Market Street in Quillhaven/,
  );
  await expectAccessible(page);

  await topPage.getByRole('link', { name: 'Bowls & Toasts' }).last().click();
  await expect(topPage.getByRole('heading', { name: 'Bowls & Toasts' })).toBeFocused();
  await expect(page).toHaveTitle('Bowls & Toasts | Mornvale');
  await expectAccessible(page);

  const bag = page.getByRole('link', { name: 'My Bag' });
  // A double tap must open only one modal.
  await topPage.getByRole('button', { name: 'Order now Toast' }).dblclick();
  // Playwright refuses to act on a locator that matches two elements, so a second modal would fail
  // the next click.
  const spotlight = page.locator('app-spotlight-modal');
  await spotlight.getByText('Half Avocado').click();
  await spotlight.getByRole('button', { name: 'Increase Quantity' }).click();
  await expectAccessible(page);
  // The name contains the total, so this click also waits until the avocado and the second toast
  // are in the price.
  await spotlight.getByRole('button', { name: 'Add to Bag – $11.00' }).click();
  await expect(spotlight).toBeHidden();
  // The bag counts pieces and not lines: one dish with a quantity of two gives 2, and the bacon
  // below makes it 3.
  await expect(bag).toHaveText('2');

  await page.goBack();
  await topPage.getByRole('link', { name: 'Sides', exact: true }).last().click();
  await topPage.getByRole('button', { name: 'Order now Bacon' }).click();
  await expect(spotlight).toContainText('Four thick slices.');
  // With the modal open, a step back only closes it. The guest stays in the category, where the
  // bacon can be added right away.
  await page.goBack();
  await expect(spotlight).toBeHidden();
  await addDish(page, 'Bacon');
  await expect(bag).toHaveText('3');
});

test('the menu is where the guest left it', async ({ page, topPage }) => {
  await page.goto(menu);
  // This is the link in the list. The chip with the same text is another element, which gets the
  // focus on return.
  const eggs = topPage.locator('.categories').getByRole('link', { name: 'Eggs & Omelets' });
  const returns = {
    'with the browser': () => page.goBack(),
    'with the arrow': () => topPage.getByRole('link', { name: 'Back to the menu' }).click(),
    'after a dish on its own page': async () => {
      // The dish has its own page below the category, but adding it leads straight to the menu.
      await topPage.getByRole('button', { name: 'Order now Two Egg Breakfast' }).click();
      await page.getByRole('button', { name: 'Customize' }).click();
      await topPage.getByRole('button', { name: 'Add to Bag' }).click();
    },
  };
  // The ways run one after the other on the same page, so each starts from the menu that the
  // previous one restored.
  for (const [way, goBack] of Object.entries(returns)) {
    await test.step(way, async () => {
      // Scrolls, and waits until the link can be tapped.
      await eggs.click({ trial: true });
      // The box is relative to the viewport, so an equal box later means the same scroll position.
      const place = await eggs.boundingBox();
      await eggs.click();
      await expect(page).toHaveURL(`${menu}/eggs-omelets`);
      await goBack();
      await expect(page).toHaveURL(menu);
      // Polls, because the position may be restored only after the URL has changed.
      await expect.poll(() => eggs.boundingBox()).toEqual(place);
      await expect(topPage.locator('.chip', { hasText: 'Eggs & Omelets' })).toBeFocused();
    });
  }
});

test('a lifestyle filter hides other products until it is cleared', async ({ page, topPage }) => {
  await page.goto(menu);
  await topPage.getByText('SIDES, SIPS AND MORE').scrollIntoViewIfNeeded();
  await topPage.getByRole('button', { name: 'Filter by Lifestyle' }).click();
  const apply = page.getByRole('button', { name: 'Apply' });
  await page.getByRole('button', { name: 'Vegan' }).click();
  // Choosing a filter isn't enough. The checkbox has to be ticked before the filter can be
  // applied.
  await expect(apply).toBeDisabled();
  await page.getByRole('checkbox').check({ force: true });
  await expectAccessible(page);
  await apply.click();

  const dishes = topPage.getByRole('button', { name: /^Order now/ });
  await expect(dishes).toHaveCount(2);
  await expect(page).toHaveURL(`${menu}?filter=vegan`);
  await expect(topPage.getByText('Based on your preference')).toBeInViewport();

  await topPage.getByRole('button', { name: 'Clear filter Vegan' }).click();
  // The menu without a filter lists categories and no dishes, so none are left here.
  await expect(dishes).toHaveCount(0);
  await expect(page).toHaveURL(menu);

  // A step back closes an open modal, and otherwise leaves the menu.
  await topPage.getByRole('button', { name: 'Filter by Lifestyle' }).click();
  await expect(apply).toBeVisible();
  await page.goBack();
  await expect(apply).toBeHidden();
  // One step reaches the blank page from before `goto`. So neither applying nor clearing the
  // filter may leave an entry in the history.
  await page.goBack();
  await expect(page).toHaveURL('about:blank');
});

test('a category has its own URL and links to the others', async ({ page, topPage }) => {
  await page.goto(`${menu}/beverages?mode=curbside`);
  await expect(topPage.getByRole('heading', { name: 'Hot Drinks' })).toBeVisible();
  // The parameter `mode` has to disappear from the address.
  await expect(page).toHaveURL(`${menu}/beverages`);

  await topPage.getByRole('button', { name: 'Category: Beverages' }).click();
  await page.getByRole('link', { name: 'Go to Benedicts' }).click();
  await expect(topPage.getByRole('heading', { name: 'Classic Benedict' })).toBeVisible();

  // The test never opened the menu itself, so the link can't rely on the history. The focus goes
  // to Benedicts, the category seen last, and not to Beverages, where the test began.
  await topPage.getByRole('link', { name: 'Back to the menu' }).click();
  await expect(page).toHaveURL(menu);
  await expect(topPage.getByRole('heading', { name: 'ENTRÉES' })).toBeVisible();
  await expect(topPage.locator('.chip', { hasText: 'Benedicts' })).toBeFocused();
  await expect(topPage.getByRole('button', { name: 'Filter by Lifestyle' })).toBeInViewport();

  // A shortened URL opens the menu, too.
  await page.goto('/location/market-street');
  await expect(topPage.getByRole('heading', { name: 'ENTRÉES' })).toBeVisible();
  await expect(page).toHaveURL(menu);
});

test('starting an order at a product returns to it', async ({ page, topPage, platform }) => {
  platform.faults.add({ method: 'POST', path: '/api/olo/baskets/create', status: 400 });
  await page.goto(`${menu}/beverages`);
  await topPage.getByRole('button', { name: 'Order now House Coffee' }).click();
  await page.getByRole('button', { name: 'Start An Order' }).click();
  await page.getByRole('button', { name: 'Continue' }).click();
  // The first attempt runs into the 400 from above, so the guest has to tap again.
  await page.getByRole('button', { name: 'Continue' }).click();

  // The product is open again without another tap on House Coffee.
  await page.getByRole('button', { name: 'Add to Bag' }).click();
  await expect(page.getByRole('link', { name: 'My Bag' })).toHaveText('1');
  await expect(page).toHaveURL(`${menu}/beverages`);
});

test('the URL decides which menu shows', async ({ page, topPage, platform, allowLocation }) => {
  const details = page.getByRole('button', { name: 'Order Details', exact: true });
  await allowLocation();
  await page.goto('/location/7001/menu');
  await expect(details).toBeVisible();
  // The state is saved once the page is idle.
  await page.waitForFunction(() => localStorage.length > 0);
  // This includes the restaurant, which the next page needs.
  await page.waitForFunction(() => localStorage.getItem('reduxStore'));
  // No restaurant has this name, so the app falls back to the last one. It only knows that one
  // from the saved state, which is why the test waits for it above.
  await page.goto('/location/nowhere/menu');
  await expect(page).toHaveURL(menu);

  await details.click();
  await page.getByRole('button', { name: 'Change location' }).click();
  const foundryRow = topPage.locator('app-custom-location-card', { hasText: 'Foundry Row' });
  await foundryRow.getByRole('button', { name: 'Start an Order' }).click();
  await page.getByRole('button', { name: 'Continue' }).click();
  await expect(page).toHaveURL('/location/foundry-row/menu');

  // The guest returns to the second restaurant while the bag is still moving to the first.
  const transfer = '/api/olo/baskets/*/transfer';
  platform.faults.add({ method: 'POST', path: transfer, delayMs: 500 });
  const moved = page.waitForRequest(`**${transfer}`);
  // Takes two steps, because the page for choosing a location lies between the two menus.
  await page.goBack();
  await page.goBack();
  await moved;
  // Has to be created after the first transfer was seen, or it would resolve with that one.
  const movedBack = page.waitForRequest(`**${transfer}`);
  await page.goForward();
  await page.goForward();
  await movedBack;
  await expect(topPage.getByText('ENTRÉES')).toBeVisible();
});
