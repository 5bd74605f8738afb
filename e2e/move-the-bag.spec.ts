/*
 * Follows a bag when the guest changes the restaurant or the delivery address: it moves, stays,
 * asks first, or is restored when a later request fails. The tests before the describe block work
 * through the app's pages alone. Inside the block, fillBag writes a bag straight into the
 * platform's store, strikeAfterMove breaks chosen requests once the transfer has been sent, and
 * readBag fetches the result. Both fillBag and readBag reduce the basket with wishesIn, which is
 * what makes their results comparable.
 */
import type { Locator, Page, Route } from '@playwright/test';
import type { Basket } from '../server/baskets/basket.ts';
import type { Platform } from '../server/platform/platform.ts';
import { addDish, expect, test, topPageOf } from './testing/test.ts';

const menuOf = (slug: string) => `/location/${slug}/menu`;

/**
 * Searches for the address and picks the option of that name. It returns right after the click, so
 * callers must wait for whatever the choice leads to.
 */
async function deliverTo(page: Page, address: string): Promise<void> {
  await page.goto('/order/actions/delivery');
  const search = topPageOf(page).getByRole('combobox', { name: 'Enter a new delivery address' });
  await search.fill(address);
  await search.press('Enter');
  await topPageOf(page).getByRole('option', { name: address }).click();
}

test('adding at another restaurant moves the bag there, or asks if it cannot move', async ({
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

  await test.step('moves to a restaurant chosen in the finder', async () => {
    await page.goto('/location/change');
    const foundryRow = topPage.locator('app-custom-location-card', { hasText: 'Foundry Row' });
    await foundryRow.getByRole('button', { name: 'Browse Menu' }).click();
    await expect(page.getByText('Your bag is at Foundry Row now.')).toBeVisible();
    await page.getByRole('button', { name: 'Okay' }).click();
    await topPage.getByRole('link', { name: 'Sides', exact: true }).last().click();
    await addDish(page, 'Fruit Cup');
    // A count of 2 shows that the Bacon came along and the Fruit Cup was added to the same bag.
    await expect(bag).toHaveText('2');
  });

  await test.step('asks at a restaurant that accepts no transfers', async () => {
    await page.goto(`${menuOf('old-mill')}/sides`);
    await addDish(page, 'Bacon');
    await expect(question).toBeVisible();
    await page.getByRole('button', { name: 'Keep My Bag' }).click();
    await expect(question).toBeHidden();
    await expect(bag).toHaveText('2');

    // The dish is still open after the first answer, so it can be added again. The new bag holds
    // this dish alone, which takes the count from 2 to 1.
    await page.getByRole('button', { name: 'Add to Bag' }).click();
    await page.getByRole('button', { name: 'Start a New Bag' }).click();
    await expect(bag).toHaveText('1');
  });
});

test('adding after another tab has moved the bag opens the new restaurant', async ({
  page,
  topPage,
  context,
}) => {
  const bag = page.getByRole('link', { name: 'My Bag' });
  await page.goto(`${menuOf('market-street')}/sides`);
  await expect(bag).toBeVisible();
  await addDish(page, 'Bacon');
  await expect(bag).toHaveText('1');

  // Pages of one context share cookies and storage, so the second tab finds the bag of the first.
  const other = await context.newPage();
  // Waiting must begin before the navigation, or the transfer could be over before anyone listens
  // for it.
  const moved = other.waitForResponse('**/transfer');
  await other.goto(menuOf('foundry-row'));
  await moved;

  // The first tab was loaded before the move and still shows the menu of Market Street.
  await addDish(page, 'Fruit Cup');
  await expect(page.getByText('Your bag is at Foundry Row now.')).toBeVisible();
  await expect(page).toHaveURL(menuOf('foundry-row'));
  await expect(topPage.getByText('ENTRÉES')).toBeVisible();
});

test('opening another menu or trying an unreachable address keeps the delivery', async ({
  page,
  topPage,
}) => {
  // Also waits until the message has gone, so that the following step starts without an open
  // popup.
  const read = async (news: string) => {
    await expect(page.getByText(news)).toBeVisible();
    await page.getByRole('button', { name: 'Okay' }).click();
    await expect(page.getByText(news)).toBeHidden();
  };
  const facts = topPage.locator('app-order-facts');

  await page.goto(`${menuOf('market-street')}/sides`);
  await addDish(page, 'Bacon');
  await deliverTo(page, '12 Tailor St');
  await page.getByRole('button', { name: 'Continue' }).click();
  await expect(page).toHaveURL(menuOf('market-street'));

  await page.goto(menuOf('lantern-hill'));
  await read("Lantern Hill can't deliver to your address.");
  await page.goto(menuOf('market-street'));
  await read('Market Street will now deliver your order to 12 Tailor St.');

  // The failed attempt must leave the earlier address and restaurant untouched, which the bag page
  // confirms below.
  await deliverTo(page, '3 Mill Race');
  await expect(topPage.getByText('Delivery is not available to this address.')).toBeVisible();
  await page.goto('/order/my-bag');
  await expect(facts).toContainText('12 Tailor St');
  await expect(facts).toContainText('From Market Street');
});

test.describe('a bag with special instructions', () => {
  // These tests don't depend on the screen width, so run them in one project only.
  test.skip(({ hasTouch }) => !hasTouch);

  // At Foundry Row the two lines suffer different losses: the Benedict disappears, while the Bacon
  // stays but drops its instructions.
  const benedict = {
    chainproductid: 1302,
    quantity: 2,
    recipient: 'Ann',
    specialinstructions: 'Sauce on the side',
    choices: [{ chainoptionid: 50101, quantity: 1 }],
  };
  const bacon = {
    chainproductid: 1701,
    quantity: 1,
    recipient: 'Ben',
    specialinstructions: 'No nuts, allergy',
    choices: [],
  };
  const home = { streetaddress: '9 Tailor St', city: 'Quillhaven', zipcode: '60991' };

  /**
   * Fills the bag for delivery from Market Street. Foundry Row allows no special instructions and
   * has no Benedict.
   */
  async function fillBag(page: Page, { baskets }: Platform): Promise<Basket> {
    await page.goto(`${menuOf('market-street')}/sides`);
    // Adding one dish makes the app create a basket. The response reveals its id, which leads to
    // the platform's stored copy. The wait is registered before the tap so that the response can't
    // be missed.
    const filled = page.waitForResponse('**/products/batch');
    await addDish(page, 'Bacon');
    const { basket } = (await (await filled).json()) as { basket: Basket };
    const stored = baskets.find(basket.id);
    // Drops the dish that was added through the page, so the bag has exactly the two lines below,
    // with the Bacon first.
    stored.lines = [];
    baskets.addLine(stored, bacon);
    baskets.addLine(stored, benedict);
    // These changes bypass the app, so the open page still has the old bag in view. Tests must
    // load another page before they rely on the new contents.
    Object.assign(stored, {
      mode: 'dispatch',
      address: home,
      coupon: { couponcode: 'TENPERCENT', description: '10% off' },
    });
    return wishesIn(baskets.calculate(stored));
  }

  /** Reloads the bag and returns its contents. */
  async function readBag(page: Page): Promise<Basket> {
    // A fault meant for the app must not hit this reading, so interception ends first. Errors from
    // handlers that are still running are ignored.
    await page.unrouteAll({ behavior: 'ignoreErrors' });
    // Matches the basket itself, such as /baskets/bk-1 or /baskets/bk-1?a=b, but not a request
    // below it, such as /baskets/bk-1/transfer.
    const read = page.waitForResponse(/\/baskets\/bk-[\w-]+(\?.*)?$/);
    await page.goto('/order/my-bag');
    return wishesIn((await (await read).json()) as Basket);
  }

  // Keeps what the guest asked for and leaves out the rest, so a bag that was moved and restored
  // can equal the original even if other fields differ. The cast only lets callers write
  // expectations with the basket type: the result has no id and lists choices as plain names, so
  // it can't serve as a real basket.
  function wishesIn({ vendorid, deliverymode, deliveryaddress, coupon, products }: Basket) {
    return {
      vendorid,
      deliverymode,
      address: deliveryaddress?.streetaddress,
      coupon: coupon?.couponcode,
      products: products.map(({ name, quantity, recipient, specialinstructions, choices }) => ({
        name,
        quantity,
        recipient,
        specialinstructions,
        choices: choices.map((choice) => choice.name),
      })),
    } as unknown as Basket;
  }

  /**
   * Lets `strike` intercept basket requests after the bag has moved. Returns the calls that ran
   * without the busy screen.
   */
  async function strikeAfterMove(
    page: Page,
    strike: (route: Route, call: string) => Promise<void> | undefined,
  ): Promise<{ uncovered: string[] }> {
    // The list is returned while it is still empty and grows as requests arrive. Read it only
    // after the app has finished.
    const uncovered: string[] = [];
    let hasMoved = false;
    await page.route('**/api/olo/baskets/**', async (route) => {
      const request = route.request();
      // A call is named by its method and the last part of its path: a PUT to
      // /baskets/bk-1/deliverymode becomes "PUT deliverymode". A query would stay part of the
      // name.
      const call = `${request.method()} ${request.url().split('/').at(-1)}`;
      // The request is held while this looks at the screen, so the result describes the moment at
      // which the call was made.
      if (hasMoved && !(await page.locator('app-default-busy').isVisible())) uncovered.push(call);
      const struck = hasMoved ? strike(route, call) : undefined;
      // Set only after the two checks above, so the transfer itself is neither struck nor expected
      // to be covered. Later calls are. The flag turns when the transfer is requested, not when it
      // is answered.
      hasMoved ||= call === 'POST transfer';
      // When `strike` returns undefined, the request passes on to routes that were registered
      // earlier, and to the network if none handles it.
      await (struck ?? route.fallback());
    });
    return { uncovered };
  }

  // The 400 is a clear no with a reason. The 500 and the broken connection say nothing about the
  // request itself, so the tests below expect the app to try again after those two.
  const refuse = (route: Route) => route.fulfill({ status: 400, json: { message: 'No way.' } });
  const fail = (route: Route) => route.fulfill({ status: 500, json: {} });
  const lose = (route: Route) => route.abort('connectionreset');

  // Returns once the losses are accepted, while the move may still be running. Callers must wait
  // for its outcome before they read the bag.
  async function startAtFoundryRow(page: Page, topPage: Locator): Promise<void> {
    await page.goto('/order/change');
    await topPage
      .locator('app-custom-location-card', { hasText: 'Foundry Row' })
      .getByRole('button', { name: 'Start an Order' })
      .click();
    await acceptLosses(page);
  }

  // Both losses must be listed before the guest agrees: the whole Benedict with its instructions,
  // and the instructions of the Bacon.
  async function acceptLosses(page: Page): Promise<void> {
    await expect(page.getByText('Smoked Trout Benedict “Sauce on the side”')).toBeVisible();
    await expect(page.getByText('Bacon: No nuts, allergy')).toBeVisible();
    await page.getByRole('button', { name: "That's Okay, Continue" }).click();
  }

  test('stays while the guest reads another menu, and adding there asks first', async ({
    page,
    platform,
  }) => {
    const before = await fillBag(page, platform);

    await page.goto(`${menuOf('foundry-row')}/sides`);
    await addDish(page, 'Fruit Cup');
    await expect(page.getByText('Smoked Trout Benedict “Sauce on the side”')).toBeVisible();
    await expect(page.getByText('Bacon: No nuts, allergy')).toBeVisible();
    await expect(page.getByText('TENPERCENT')).toBeVisible();
    // Going back must neither add the Fruit Cup nor move the bag, so the contents read next must
    // equal those from before.
    await page.getByRole('button', { name: 'Go back' }).click();
    expect(await readBag(page)).toEqual(before);
  });

  // A refusal ends in the question about a new bag, and the other two faults end in an error
  // message. Each needs its own button to close it.
  for (const { fault, strike, news, answer } of [
    { fault: 'refused', strike: refuse, news: 'Start a New Bag?', answer: 'Keep My Bag' },
    { fault: 'failing', strike: fail, news: 'That did not work.', answer: 'Ok' },
    { fault: 'lost', strike: lose, news: 'check your connection', answer: 'Ok' },
  ]) {
    test(`is restored when the handoff request after the move is ${fault}`, async ({
      page,
      topPage,
      allowLocation,
      platform,
    }) => {
      await allowLocation();
      const before = await fillBag(page, platform);
      const struck = new Set<string>();
      // The handoff request fails however often it is repeated, so the app has to give up and undo
      // the move. With a 500 or a lost connection, each restoring call also fails the first time
      // and passes the second time. With a refusal, the restoring calls pass at once.
      const { uncovered } = await strikeAfterMove(page, (route, call) => {
        if (call === 'PUT deliverymode') return strike(route);
        // The requests that restore the bag also fail once.
        if (strike === refuse || struck.has(call)) return undefined;
        struck.add(call);
        return strike(route);
      });

      // Interception must already be active here, because it has to see the transfer to know that
      // the bag has moved.
      await startAtFoundryRow(page, topPage);

      await expect(page.getByText(news)).toBeVisible();
      await page.getByRole('button', { name: answer }).click();
      // A call without the busy screen would let the guest tap around while the bag is only half
      // moved or half restored.
      expect(uncovered).toEqual([]);
      expect(await readBag(page)).toEqual(before);
      await expect(topPage.getByText('No nuts, allergy')).toBeVisible();
    });
  }

  for (const { fault, strike } of [
    { fault: 'failing', strike: fail },
    { fault: 'lost', strike: lose },
  ]) {
    test(`moves when the handoff request is ${fault} only once`, async ({
      page,
      topPage,
      allowLocation,
      platform,
    }) => {
      await allowLocation();
      await fillBag(page, platform);
      let isStruck = false;
      await strikeAfterMove(page, (route, call) => {
        // Only the first handoff request after the move is struck. The repeated one passes, so the
        // move stands.
        if (isStruck || call !== 'PUT deliverymode') return undefined;
        isStruck = true;
        return strike(route);
      });

      await startAtFoundryRow(page, topPage);

      await expect(page.getByRole('heading', { name: 'Order Time' })).toBeVisible();
      // Without this check, the test would also pass if no request had been struck.
      expect(isStruck).toBe(true);
      expect(await readBag(page)).toMatchObject({ vendorid: 7002, deliverymode: 'pickup' });
    });
  }

  test('lists what was lost if it cannot be restored', async ({
    page,
    topPage,
    allowLocation,
    platform,
  }) => {
    await allowLocation();
    await fillBag(page, platform);
    // After the move, reading works but changes are refused. The app can therefore see what the
    // bag has lost, but can't put it back.
    await strikeAfterMove(page, (route, call) =>
      call.startsWith('GET') ? undefined : refuse(route),
    );

    await startAtFoundryRow(page, topPage);

    const news = page.locator('app-generic-popup');
    await expect(news).toContainText('Your bag is at Foundry Row now');
    await expect(news).toContainText('Bacon is still in your bag, but without: No nuts, allergy');
    await expect(news).toContainText(
      'No longer in your bag: Smoked Trout Benedict (Home Potatoes, Ann, Sauce on the side)',
    );
    await page.getByRole('button', { name: 'Okay' }).click();
    // Arrays must match in length here, so this also proves that the Benedict has gone.
    expect(await readBag(page)).toMatchObject({ vendorid: 7002, products: [{ name: 'Bacon' }] });
  });

  test('arrives complete when the first restaurants refuse the address', async ({
    page,
    platform,
  }) => {
    // Only the products are kept for comparison, since the restaurant and the address are meant to
    // change.
    const { products } = await fillBag(page, platform);
    let isRefused = false;
    // The bag is at Market Street, which refuses first.
    await page.route('**/dispatchaddress', refuse, { times: 1 });
    // This second refusal comes after the bag has moved for the first time, so the app must go on
    // to another restaurant with a bag that has already suffered losses.
    await strikeAfterMove(page, (route, call) => {
      if (isRefused || call !== 'PUT deliveryaddress') return undefined;
      isRefused = true;
      return refuse(route);
    });

    await deliverTo(page, '12 Tailor St');
    await acceptLosses(page);
    // The next restaurant has all products, but may not accept the promo code.
    await expect(page.getByText('TENPERCENT')).toBeVisible();
    await page.getByRole('button', { name: "That's Okay, Continue" }).click();

    await expect(page.getByText('Your order will now come from Statehouse Road.')).toBeVisible();
    expect(isRefused).toBe(true);
    // The guest accepted losses for a restaurant that then refused. Since the final one has all
    // products, both lines must arrive with their original instructions.
    expect(await readBag(page)).toMatchObject({ vendorid: 7006, products });
  });

  test('that cannot move shows a question without an empty first line', async ({ page }) => {
    await page.goto(`${menuOf('old-mill')}/sides`);
    await addDish(page, 'Bacon');
    await expect(page.getByRole('link', { name: 'My Bag' })).toHaveText('1');

    await deliverTo(page, '12 Tailor St');

    const question = page.getByText("Your bag from Old Mill can't move to Market Street.");
    await expect(question).toBeVisible();
    // Text locators normalize whitespace, so only the markup shows how the message begins. Blanks
    // are allowed before the first word, but a line break element isn't.
    expect(await question.innerHTML()).toMatch(/^\s*Your bag/);
  });
});
