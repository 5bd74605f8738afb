/*
 * Follows parties through the waitlist in the browser: joining, cancelling, switching restaurants
 * and being seated. The tests act on the page and compare it with the state of the played
 * platform, which they also change directly. Several of them hold back, drop or fail single
 * requests, so that page and platform disagree for a while. What a request must run into is set up
 * before the click that sends it.
 */
import type { Page } from '@playwright/test';
import { dana, expect, setClockAhead, test } from './testing/test.ts';

const parties = '/api/olo-engage/guest/waitlist';

test('a guest joins the waitlist, sees the confirmation and leaves again', async ({
  page,
  topPage,
  platform,
  allowLocation,
}) => {
  await allowLocation();
  await page.goto('/waitlist');
  const marketStreet = topPage.locator('app-custom-location-card', { hasText: 'Market Street' });
  await expect(marketStreet).toContainText('min wait');
  const statehouseRoad = topPage.locator('app-custom-location-card', { hasText: 'Statehouse' });
  await expect(statehouseRoad.getByRole('button', { name: 'No Waitlist Here' })).toBeDisabled();
  await marketStreet.getByRole('button', { name: 'Get In Line' }).click();

  // Flip the card and flip it back.
  await topPage.getByRole('button', { name: 'Info', exact: true }).click();
  await topPage.getByRole('button', { name: 'Got It' }).click();
  // One tap leads to the "Party of 3" below, so the form begins with 2.
  await topPage.getByRole('button', { name: 'Increase Quantity' }).click();
  await topPage.getByRole('button', { name: 'High Chair' }).click();
  await topPage.getByLabel('First Name').fill('Eva');
  await topPage.getByLabel('Last Name').fill('Lee');
  await topPage.getByLabel('Email').fill('eva@example.com');
  // The platform rejects this number.
  await topPage.getByLabel('Phone').fill('2175550100');
  await topPage.getByRole('button', { name: 'Get In Line' }).click();
  await expect(topPage.getByText('Please enter a valid Phone Number')).toBeVisible();
  await topPage.getByLabel('Phone').fill('2175550143');
  await topPage.getByRole('button', { name: 'Get In Line' }).click();

  await expect(page).toHaveURL(/\/waitlist\/confirm$/);
  await expect(topPage.getByRole('heading', { level: 1 })).toHaveText(/waitlist, Eva!/);
  await expect(topPage).toContainText('Party of 3');
  await expect(topPage).toContainText('Highchair');

  // A step back opens the list of restaurants. From there, links lead to the party.
  await page.goBack();
  await expect(marketStreet).toBeVisible();
  const tab = page.getByRole('button', { name: 'WaitList', exact: true });
  // The waitlist is reached by a tab or by a link, depending on the layout. The click fails if
  // both are there, since a locator must then match a single element.
  await tab.or(page.getByRole('link', { name: 'Join Waitlist' })).click();
  await expect(page).toHaveURL(/\/waitlist\/confirm$/);

  // `/waitlist` still opens the party, even if the device clock is ahead.
  await setClockAhead(page, platform, 5);
  await page.goto('/waitlist');
  await expect(page).toHaveURL(/\/waitlist\/confirm$/);

  // Fails just the first cancellation. The party must still be shown after the error, and the
  // second attempt, which gets through, ends it.
  platform.faults.add({
    method: 'DELETE',
    path: `${parties}/*`,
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

  // The next party is seated while the page is hidden.
  const joined = page.waitForResponse('**/guest/waitlist');
  await topPage.getByRole('button', { name: 'Get In Line' }).click();
  const { party } = (await (await joined).json()) as { party: { id: string } };
  await expect(page).toHaveURL(/\/waitlist\/confirm$/);
  platform.waitlist.change(party.id, { status: 'SEATED' });
  // The platform's change alone doesn't tell the page anything. This event stands for the guest's
  // return and makes the app look at the party again.
  await page.evaluate(() => document.dispatchEvent(new Event('visibilitychange')));
  await expect(page).toHaveURL(/\/waitlist\/form$/);
});

test('a guest who reloads the page while joining learns that they may be in line', async ({
  page,
  topPage,
  platformAddress,
  allowLocation,
  signInAs,
}) => {
  await signInAs(dana);
  await allowLocation();
  await page.goto('/waitlist/change');
  await topPage.getByRole('button', { name: 'Get In Line: Market Street' }).click();
  // Passes the request on to the platform but never answers the page. When the promise resolves,
  // the party exists while the page still waits, and the reload then cuts it off without a result.
  // Reloading before that could lose the request itself.
  const joined = new Promise<void>((resolve) =>
    page.route(`**${parties}`, async (route) => {
      await route.fetch({ url: platformAddress + parties });
      resolve();
    }),
  );
  await topPage.getByRole('button', { name: 'Get In Line', exact: true }).click();
  await joined;
  await page.reload();

  const news = page.getByText("If you get a text from us, you're in line.");
  await expect(news).toBeVisible();
  await page.getByRole('button', { name: 'Ok', exact: true }).click();
  await expect(news).toBeHidden();
  // The message must come once only: a second reload shows the party without it.
  await page.reload();
  await expect(topPage.getByText('Dana Reyes')).toBeVisible();
  await expect(news).toBeHidden();
});

test('joining or leaving in one tab does the same in the other', async ({
  page,
  context,
  platform,
  allowLocation,
}) => {
  await allowLocation();
  const other = await context.newPage();
  for (const tab of [page, other]) {
    await tab.goto('/waitlist/change');
    await tab.getByRole('button', { name: 'Get In Line: Market Street' }).click();
    await tab.getByLabel('First Name').fill('Eva');
    await tab.getByLabel('Last Name').fill('Lee');
    await tab.getByLabel('Email').fill('eva@example.com');
    await tab.getByLabel('Phone').fill('2175550143');
  }
  const join = (tab: Page) => tab.getByRole('button', { name: 'Get In Line', exact: true }).click();
  // Runs in the page and reads the stored waitlist entry as a string, which is enough to see that
  // it changed. Both tabs belong to one context and so share this storage.
  const saved = () => JSON.parse(localStorage['reduxStore'])['waitlistDetails'] as string;
  const before = await other.evaluate(saved);
  // Holds the second tab's request until the first tab's party has reached the shared storage.
  // Both tabs thus join, and the answer to `other` comes when a party is already known. The
  // pattern ends with the path, so requests for a single party, such as the DELETE below, aren't
  // held.
  await other.route(`**${parties}`, async (route) => {
    await expect.poll(() => other.evaluate(saved)).not.toBe(before);
    await route.fallback();
  });
  const late = other.waitForResponse((answer) => answer.request().method() === 'DELETE');
  // This tab has to click first. Were `page` to join before, its party could move `other` on to
  // the confirmation before the button there is clicked.
  await join(other);
  await join(page);

  await expect(page).toHaveURL(/\/waitlist\/confirm$/);
  // The late tab must give back the extra party that its own request created, and then show the
  // one that is kept.
  expect((await late).ok()).toBe(true);
  await expect(other).toHaveURL(/\/waitlist\/confirm$/);

  await page.getByRole('button', { name: 'Cancel Wait' }).click();
  await page.getByRole('button', { name: 'Yes, Cancel Wait' }).click();
  await expect(other).toHaveURL(/\/waitlist\/form$/);
  const next = platform.waitlist.join({
    ...{ merchantId: 'm-1001', name: 'Noor', size: 2, requests: null },
    ...{ phone: '+1', email: null },
  });
  // Shows that neither tab left a party behind: one still waiting there would put this new party
  // further back.
  expect(platform.waitlist.placeOf(next)).toBe(4);

  // Joining in one tab opens the confirmation in the other, too.
  await join(page);
  await expect(other).toHaveURL(/\/waitlist\/confirm$/);
});

// In both cases the page sees a failed request, but the platform differs. If the request never
// arrives, the party stays `WAITING` and the guest keeps Market Street. If only the response is
// lost, the party is `CANCELED` and the guest may go on to Foundry Row.
for (const { fault, isReached, status } of [
  { fault: 'does not arrive', isReached: false, status: 'WAITING' },
  { fault: 'arrives but its response is lost', isReached: true, status: 'CANCELED' },
]) {
  test(`switching waitlists shows the right party when the request ${fault}`, async ({
    page,
    topPage,
    platform,
    platformAddress,
    allowLocation,
    signInAs,
  }) => {
    await signInAs(dana);
    await allowLocation();
    await page.goto('/waitlist/change');
    await topPage.getByRole('button', { name: 'Get In Line: Market Street' }).click();
    const joined = page.waitForResponse('**/guest/waitlist');
    await topPage.getByRole('button', { name: 'Get In Line', exact: true }).click();
    const { party } = (await (await joined).json()) as { party: { id: string } };
    await expect(page).toHaveURL(/\/waitlist\/confirm$/);

    await page.route(`**${parties}/*`, async (route) => {
      // Only the cancellation is disturbed. Other requests for the party go through, so the app
      // can still learn how it stands.
      if (route.request().method() !== 'DELETE') return route.fallback();
      // `fetch` repeats the method and headers of the caught request, so the platform really
      // cancels the party before the page is told that the connection failed.
      if (isReached) await route.fetch({ url: `${platformAddress}${parties}/${party.id}` });
      await route.abort();
    });
    await page.goto('/waitlist/change');
    await topPage.getByRole('button', { name: 'Get In Line: Foundry Row' }).click();
    await page.getByRole('button', { name: 'Switch Lines' }).click();

    if (isReached) {
      await expect(page).toHaveURL(/\/waitlist\/form$/);
      await expect(topPage).toContainText('Foundry Row');
    } else {
      await expect(page.getByText("We can't connect right now.")).toBeVisible();
      await page.getByRole('button', { name: 'Ok', exact: true }).click();
      // Loads the app anew, so that the party shown comes from what was kept and not from the page
      // that was open.
      await page.goto('/waitlist');
      await expect(topPage).toContainText('Market Street');
    }
    expect(platform.waitlist.find(party.id).status).toBe(status);
  });
}
