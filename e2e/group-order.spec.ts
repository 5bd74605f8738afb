/*
 * Plays group orders from creation to payment, with a host and a friend in separate browser
 * contexts. The first test is one long story: its steps build on each other, so the lock, the
 * friend's products and the order carry over from step to step. The other tests cover the ways in
 * and out, such as canceling the sign-in, leaving for Google, and going back from an invitation.
 * The wish to create a group order must survive a sign-in, but not an abandoned one.
 */
import { addDish, dana, expect, test, topPageOf } from './testing/test.ts';

test('a friend joins and leaves a group order, and the host places it', async ({
  page: host,
  topPage: hostPage,
  signInAs,
  browser,
  platformAddress,
  baseURL,
}) => {
  // Triples the time limit, since two guests take turns here.
  test.slow();
  await signInAs(dana);
  await host.goto('/location/market-street/menu');
  await host.getByRole('button', { name: 'Browse Menu' }).click();
  await hostPage.getByRole('button', { name: 'Order Details', exact: true }).waitFor();
  await hostPage.getByRole('link', { name: 'Sides', exact: true }).last().click();
  await addDish(host, 'Bacon');
  await expect(host.getByRole('link', { name: 'My Bag' })).toHaveText('1');
  await host.getByRole('link', { name: 'My Bag' }).click();

  await hostPage.getByRole('button', { name: 'Create Group Order' }).click();
  // The button shows the link as its text, so the test reads it there instead of from the
  // clipboard.
  const link = await host.getByRole('button', { name: /order_id=/ }).textContent();
  await host.getByRole('button', { name: 'Close modal' }).click();
  await expect(hostPage.getByText('Group Order in Progress')).toBeVisible();

  // A new context shares no cookies or storage with the host, so the friend arrives as a guest who
  // isn't signed in. The screen has the size of a phone in every run.
  const others = await browser.newContext({ baseURL, viewport: { width: 390, height: 844 } });
  // This context is made by hand, so its requests to the fixed address have to be sent to this
  // test's own platform here.
  await others.route('http://localhost:4100/**', (route) =>
    route.continue({
      url: route.request().url().replace('http://localhost:4100', platformAddress),
    }),
  );
  const friend = await others.newPage();
  const friendPage = topPageOf(friend);
  const bag = friend.getByRole('link', { name: 'My Bag' });

  await test.step('the friend joins, chooses a name and adds a product', async () => {
    // Keeps what follows the last "fallback_url=", so "a=1&fallback_url=/b" becomes "/b". The
    // friend opens that address directly in the browser.
    await friend.goto(link!.trim().replace(/.*fallback_url=/, ''));
    await friend.getByRole('button', { name: "GOT IT, LET'S GO!" }).waitFor();
    // No other page must show before the invitation.
    await expect(friendPage).toHaveText('');
    await friend.getByRole('button', { name: "GOT IT, LET'S GO!" }).click();
    await expect(friend).toHaveURL('/location/market-street/menu');
    await friendPage.getByRole('link', { name: 'Sides', exact: true }).last().click();
    await addDish(friend, 'Fruit Cup');
    // The host is signed in as Dana, so this name is refused. The form stays open for another one.
    await friend.getByLabel('Name').fill('dana');
    await friend.getByRole('button', { name: 'Save' }).click();
    await expect(friend.getByText('Someone in your group is already using')).toBeVisible();
    await friend.getByLabel('Name').fill('Sam');
    await friend.getByRole('button', { name: 'Save' }).click();
    // The friend sees the whole group's bag: the host's bacon and their own fruit cup.
    await expect(bag).toHaveText('2');
    await bag.click();
    await expect(friendPage.getByRole('button', { name: 'leave the group order.' })).toBeVisible();
    await expect(friendPage.getByRole('button', { name: /^Checkout/ })).toBeHidden();
    // The hidden button isn't enough. Opening checkout by its address has to lead back to the bag,
    // too.
    await friend.goto('/order/checkout');
    await expect(friend).toHaveURL('/order/my-bag');
    // The friend can't change the host's line.
    await expect(friendPage.getByRole('button', { name: 'Increase Quantity' })).toHaveCount(1);
  });

  await test.step('the host sees it, and checking out locks the group order', async () => {
    await hostPage.getByRole('button', { name: 'Refresh' }).click();
    await expect(hostPage.getByText('Sam', { exact: true })).toBeVisible();
    // Starts a new wait with each call. It has to be called before the action that saves the
    // status, and awaited after it.
    const statusSaved = () =>
      host.waitForResponse(
        (answer) => answer.url().includes('/grouporders/') && answer.request().method() === 'PUT',
      );
    const locked = statusSaved();
    await hostPage.getByRole('button', { name: /^Checkout/ }).click();
    expect((await locked).request().postDataJSON()).toEqual({ islocked: true });
    const otherTab = await host.context().newPage();
    // Another tab of the host loads the app completely and closes again. This must not unlock the
    // order, as the friend's refused change shows next.
    await otherTab.goto('/home', { waitUntil: 'networkidle' });
    await otherTab.close();
    await friendPage.getByRole('button', { name: 'Increase Quantity' }).click();
    await expect(friend.getByText('The host is checking out.')).toBeVisible();
    await friend
      .getByRole('button', { name: /okay|got it|ok/i })
      .last()
      .click();
    // Going back from checkout has to save the status again. Otherwise, the order would stay
    // locked for the friend.
    const reopened = statusSaved();
    await host.goBack();
    await expect(hostPage.getByText('Group Order in Progress')).toBeVisible();
    await reopened;
  });

  await test.step('leaving removes the products of the friend', async () => {
    await friendPage.getByRole('button', { name: 'leave the group order.' }).click();
    await friend.getByRole('button', { name: 'YES, LEAVE GROUP ORDER' }).click();
    await expect(friend).toHaveURL(/\/home/);
    // Waits up to 15 seconds for the button to become clickable.
    await hostPage.getByRole('button', { name: 'Refresh' }).click({ timeout: 15_000 });
    await expect(hostPage.getByText('Sam', { exact: true })).toBeHidden();
  });
  await others.close();

  await test.step('after placing the order, the next bag is a normal one', async () => {
    await hostPage.getByRole('button', { name: /^Checkout/ }).click();
    await hostPage.getByRole('button', { name: /^Place Order/ }).click();
    await expect(host).toHaveURL(/\/order\/confirmation/);
    await expect(host.getByRole('link', { name: 'My Bag' })).toBeVisible();
    await host.goto('/location/market-street/menu/sides');
    await addDish(host, 'Bacon');
    await host.getByRole('link', { name: 'My Bag' }).click();
    // This button shows that the new bag has no group order left over from the one just placed.
    await expect(hostPage.getByRole('button', { name: 'Create Group Order' })).toBeVisible();

    // The order time's modal offers a second way to create a group order, which must work for the
    // same bag.
    await hostPage.getByRole('button', { name: /Change Order Time/i }).click();
    await host.getByText('Make it a Group Order!').click();
    await host.getByRole('button', { name: 'Save', exact: true }).click();
    await expect(host.getByRole('button', { name: 'SHARE INVITES' })).toBeVisible();
  });
});

test('canceling sign-in for a group order returns to the order time', async ({ page, topPage }) => {
  await page.goto('/location/market-street/menu/sides');
  await addDish(page, 'Bacon');
  await page.getByRole('link', { name: 'My Bag' }).filter({ hasText: '1' }).click();
  await topPage.getByRole('button', { name: /Change Order Time/i }).click();
  await page.getByText('Make it a Group Order!').click();
  await page.getByRole('button', { name: 'Save', exact: true }).click();
  // The guest isn't signed in, so saving asks for the phone number first. Escape must only be
  // pressed once this is open.
  await page.getByRole('textbox', { name: 'Phone' }).waitFor();
  await page.keyboard.press('Escape');

  // The choice made before the sign-in must still be there, so the guest can go on or change it.
  await expect(page.getByRole('checkbox', { name: 'Make it a Group Order!' })).toBeChecked();
  await expect(page.getByRole('heading', { name: 'Change Order Time' })).toBeVisible();
});

test('signing in with Google for a group order creates it, but a later sign-in does not', async ({
  page,
  topPage,
}) => {
  test.slow();
  await page.goto('/location/market-street/menu/sides');
  await addDish(page, 'Bacon');
  await page.getByRole('link', { name: 'My Bag' }).filter({ hasText: '1' }).click();
  const create = topPage.getByRole('button', { name: 'Create Group Order' });
  const google = page.getByRole('button', { name: 'Continue with Google' });
  await create.click();
  await google.click();
  // The app has been left for the page that asks for the account. Opening the app by its address
  // from here abandons the first attempt.
  await page.getByRole('heading', { name: 'Who are you?' }).waitFor();
  await page.goto('/account/get-started');
  await google.click();
  await page.getByRole('link', { name: 'Dana Reyes' }).click();
  await page.waitForURL('/order/my-bag');
  // Wait until the bag is visible. Before that, the check for a missing invitation would pass
  // without proving anything.
  await expect(create).toBeVisible();
  await expect(page.getByRole('button', { name: 'SHARE INVITES' })).toBeHidden();

  await page.getByRole('banner').getByRole('button', { expanded: false }).first().click();
  await page.getByRole('button', { name: 'Log Out' }).click();
  await page.getByRole('button', { name: 'Yes, Logout' }).click();
  // The same way without a detour. This time, the sign-in must finish what the guest began.
  await create.click();
  await google.click();
  await page.getByRole('link', { name: 'Dana Reyes' }).click();
  await page.waitForURL('/order/my-bag');
  await expect(page.getByRole('button', { name: 'SHARE INVITES' })).toBeVisible();
});

test('going back from an invitation opens the restaurants', async ({ page }) => {
  await page.goto('/order/group-order/go-open');
  await page.getByRole('button', { name: "GOT IT, LET'S GO!" }).waitFor();
  await expect(page).toHaveTitle('Online Ordering | Mornvale');
  // The test has opened no page before the invitation, so the app itself must provide the one to
  // go back to.
  await page.goBack();

  await expect(page).toHaveURL('/location/change');
});
