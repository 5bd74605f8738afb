/*
 * Plays the waitlist as guests see it in the phone app, where a fake phone records the calls to
 * native plugins and sends their events. Most steps follow one pattern: change the platform or
 * send an event, then wait for the page or for a recorded call. Arrival events only make sense
 * once the app has started a trip, so tests wait for that call first. The helpers at the top bring
 * a guest from the start page into the line.
 */
import type { Locator, Page } from '@playwright/test';
import type { PlayedPhone } from './testing/phone.ts';
import { dana, expect, test } from './testing/test.ts';

async function openHome(page: Page, topPage: Locator): Promise<void> {
  await page.goto('/');
  await topPage.getByRole('link', { name: 'Continue as guest' }).click();
}

async function joinWaitlist(page: Page, topPage: Locator): Promise<void> {
  await openHome(page, topPage);
  await getInLine(page, topPage);
}

/**
 * Kept apart from `openHome` so that a test can do something on the home page before joining.
 * Playwright ignores case in these names, so it is `topPage`, not the spelling, that limits the
 * second click to the form.
 */
async function getInLine(page: Page, topPage: Locator): Promise<void> {
  await page.getByText('WaitList', { exact: true }).click();
  await page.getByRole('button', { name: 'Get in Line' }).click();
  await topPage.getByRole('button', { name: 'Get In Line' }).click();
}

/** Waits until the app follows the party's trip to the restaurant, and returns the party's id. */
async function waitForTrip(phone: PlayedPhone): Promise<string> {
  // The trip starts some time after the party has joined, so this polls. It also demands exactly
  // one trip: with two, the length would never be 1 again.
  await expect.poll(() => phone.calls('Radar', 'startTrip')).toHaveLength(1);
  const [trip] = phone.calls('Radar', 'startTrip');
  // The plugin's argument has a field `options` of its own, hence the two levels. The trip's
  // external id is the party's id on the platform, which lets tests look up and change the party
  // with it.
  const options = trip!.options['options'] as { tripOptions: { externalId: string } };
  return options.tripOptions.externalId;
}

test('the app shows the party from joining to being seated', async ({
  page,
  topPage,
  phone,
  platform,
  signInAs,
}) => {
  await signInAs(dana);
  await joinWaitlist(page, topPage);

  await expect(topPage.getByRole('heading', { level: 1 })).toHaveText('4th');
  await expect(topPage).toContainText("We'll check you in when you arrive.");
  await expect(topPage.getByRole('link', { name: 'Griddle' })).toContainText('golden');
  await topPage.getByRole('link', { name: 'Edit' }).click();
  await topPage.getByRole('button', { name: 'Increase Quantity' }).click();
  // The selected tab does nothing.
  await page.getByText('WaitList', { exact: true }).click();
  await topPage.getByRole('button', { name: 'Update' }).click();
  await expect(topPage).toContainText('Party of 3');

  const externalId = await waitForTrip(phone);
  await phone.send('Radar', 'events', { events: [{ type: 'user.arrived_at_trip_destination' }] });
  await expect(page.getByRole('heading', { name: "You're checked in, Dana!" })).toBeVisible();
  expect(platform.waitlist.find(externalId).status).toBe('CHECKED_IN');
  // Once the party is checked in, the app must stop following the guest, and nothing may call
  // Radar after that.
  expect(phone.calls('Radar').at(-1)?.method).toBe('stopTracking');
  await page.getByRole('button', { name: 'Dismiss Modal' }).click();

  await topPage.getByRole('link', { name: 'Pong' }).click();
  await page.getByRole('button', { name: 'Click or Tap to Start' }).click();
  // Moves the paddle away from the middle, where it could hit the egg for minutes.
  await topPage.locator('canvas').hover({ position: { x: 1, y: 400 } });
  platform.waitlist.change(externalId, { status: 'NOTIFIED' });
  // During a game, the message waits until the egg has fallen.
  await expect(page.getByRole('heading', { name: 'Seated!' })).toBeVisible({ timeout: 40_000 });
  await expect(page.getByText('Final score')).toBeVisible();
  platform.waitlist.change(externalId, { status: 'SEATED' });
  // The test sends the app no event here, so the app has to find the new status by itself. The
  // longer timeout leaves it time for that.
  await expect(page).toHaveURL(/\/waitlist\/form$/, { timeout: 30_000 });
  await expect(page.getByRole('heading', { name: 'Seated!' })).toBeHidden();
  // Going back must skip the pages of the party that has ended and lead home.
  await phone.pressBack();
  await expect(page).toHaveURL(/\/home$/);

  const reported = phone
    .calls('FirebaseAnalytics', 'logEvent')
    .map(({ options }) => options['name']);
  // Compares the whole list, so the order counts and each event may come only once. The later
  // changes to `NOTIFIED` and `SEATED` must not add any.
  expect(reported.filter((name) => /^waitlist/.test(`${name}`))).toEqual([
    'waitlist_start',
    'waitlist_edit',
    'waitlist_checkin',
  ]);
});

test('arriving at the wrong restaurant or a failed check-in notifies the guest', async ({
  page,
  topPage,
  phone,
  platform,
  signInAs,
}) => {
  const party = '/api/olo-engage/guest/waitlist/*';
  // Collects the notifications of all calls so far. The list only grows, so the tests below expect
  // 1 and then 2 entries and read the newest by its index.
  const notifications = () =>
    phone
      .calls('LocalNotifications', 'schedule')
      .flatMap(({ options }) => options['notifications'] as { body: string }[]);
  // `arrive('wrong_trip_')` sends `user.arrived_at_wrong_trip_destination`, and `arrive('trip_')`
  // sends `user.arrived_at_trip_destination`.
  const arrive = (where: string) =>
    phone.send('Radar', 'events', { events: [{ type: `user.arrived_at_${where}destination` }] });
  const putAway = () => phone.send('App', 'appStateChange', { isActive: false });
  const openAgain = () => phone.send('App', 'appStateChange', { isActive: true });

  await signInAs(dana);
  await joinWaitlist(page, topPage);
  await expect.poll(() => phone.calls('Radar', 'startTrip')).toHaveLength(1);
  await arrive('wrong_trip_');
  await expect(page.getByText('at the wrong Mornvale location')).toBeVisible();
  await page.getByRole('button', { name: 'Ok', exact: true }).click();

  // Returning to the home page of the app opens the status page.
  await page.getByText('Home', { exact: true }).click();
  await expect(topPage.getByRole('link', { name: 'Waitlist details' })).toBeVisible();
  // The same event showed a dialog while the app was open. With the app put away, it must become a
  // notification instead.
  await putAway();
  await arrive('wrong_trip_');
  await expect.poll(notifications).toHaveLength(1);
  // For an exact one, Android would need a permission.
  expect(notifications()[0]).toMatchObject({ isExactNotification: false });
  await openAgain();
  await expect(page).toHaveURL(/\/waitlist\/info$/);

  // On other pages, returning stays there, unless the guest taps the notification.
  await topPage.getByRole('link', { name: 'Browse Full Menu' }).click();
  await expect(page).toHaveURL(/\/menu$/);
  await topPage.getByRole('button', { name: 'Filter by Lifestyle' }).click();
  // Makes sure that the filter dialog is open before the app is put away. The last line of this
  // test checks that tapping the notification has closed it.
  await page.getByRole('button', { name: 'Apply' }).waitFor();
  await putAway();
  // The guest is at the right restaurant this time, but the one request that checks them in fails.
  // The next notification therefore sends them to the host.
  platform.faults.add({ method: 'PATCH', path: party, status: 500, times: 1 });
  await arrive('trip_');
  await expect.poll(notifications).toHaveLength(2);
  expect(notifications()[1]?.body).toContain('check in with the host');
  await openAgain();
  await expect(page).toHaveURL(/\/menu$/);
  // Hands back the very notification that the app scheduled, as the plugin does on a tap,
  // including whatever the app stored in it to find the page.
  await phone.send('LocalNotifications', 'localNotificationActionPerformed', {
    notification: notifications()[1],
  });
  await expect(page).toHaveURL(/\/waitlist\/info$/);
  await expect(topPage).toContainText("You'll need to check in with the host");
  await expect(page.locator('ion-modal')).toHaveCount(0);
});

test("automatic check-in offers the settings if the phone's location is off", async ({
  page,
  topPage,
  phone,
  signInAs,
}) => {
  // An answer that throws makes the plugin's call fail, as opposed to one that reports a denied
  // permission.
  phone.answer('Geolocation', 'checkPermissions', () => {
    throw new Error('Location services are not enabled.');
  });
  await signInAs(dana);
  await joinWaitlist(page, topPage);
  // A double tap must not ask twice. With two questions, the next line would fail, as its locator
  // must match one element.
  await page.getByRole('button', { name: 'Continue', exact: true }).dblclick();
  await expect(page.getByText('Open In Settings?')).toBeVisible();
  await page.getByRole('button', { name: 'No', exact: true }).click();
  await expect(page.getByText('Open In Settings?')).toBeHidden();
  await page.getByRole('button', { name: 'No, thanks' }).click();
  await topPage.getByRole('button', { name: 'Let’s do it' }).click();
  await page.getByRole('button', { name: 'Yes', exact: true }).click();
  await expect.poll(() => phone.calls('NativeSettings', 'open')).toHaveLength(1);

  // Location now works, though the permission is still to be asked for. Returning to the app must
  // be enough to start the trip, without another tap on the offer.
  phone.answer('Geolocation', 'checkPermissions', { location: 'prompt' });
  await phone.send('App', 'appStateChange', { isActive: true });
  await waitForTrip(phone);
  await expect(topPage).toContainText("We'll check you in when you arrive.");
});

test('a party that is removed during a game learns about it when it goes back', async ({
  page,
  topPage,
  phone,
  platform,
  signInAs,
}) => {
  await signInAs(dana);
  await joinWaitlist(page, topPage);
  const externalId = await waitForTrip(phone);
  await topPage.getByRole('link', { name: 'Pong' }).click();
  await page.getByRole('button', { name: 'Click or Tap to Start' }).click();
  platform.waitlist.change(externalId, { status: 'CANCELED' });
  // Returning to the app refreshes the party.
  const refreshes = () =>
    platform.journal.requests.filter(({ url }) => url.includes(externalId)).length;
  // Counted after the cancellation, so any request beyond this number was made when the party was
  // already gone. Without that wait, the guest might go back before the app has asked.
  const before = refreshes();
  await phone.send('App', 'appStateChange', { isActive: true });
  await expect.poll(refreshes).toBeGreaterThan(before);
  await topPage.getByRole('link', { name: 'Go back' }).click();
  await expect(page.getByRole('heading', { name: "You've been removed" })).toBeVisible();
});

test('home keeps its scroll position until the guest has joined the waitlist', async ({
  page,
  topPage,
  phone,
  signInAs,
}) => {
  await signInAs(dana);
  await openHome(page, topPage);
  const pastOrders = topPage.getByRole('link', { name: 'View all recent orders' });
  // The click scrolls the link into view, which sets the scroll position that must be back after
  // the return.
  await pastOrders.click();
  await expect(page).toHaveURL(/\/recents$/);
  await phone.pressBack();
  await expect(pastOrders).toBeInViewport();

  await getInLine(page, topPage);
  await expect(topPage.getByRole('heading', { level: 1 })).toHaveText('4th');
  await page.getByText('Home', { exact: true }).click();
  // After joining, the old position would be wrong: the link to the party has to be in view.
  await expect(topPage.getByRole('link', { name: 'Waitlist details' })).toBeInViewport();
});
