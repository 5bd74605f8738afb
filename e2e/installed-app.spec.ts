/*
 * Runs the web app as if it were installed on a phone. The phone fixture plays the native side:
 * "send" delivers events such as links and the back button's neighbors, "answer" sets what a
 * plugin replies, and "calls" lists what the app has asked of the plugins. The list grows during a
 * test, so checks either expect a total or compare with a count taken earlier. Since native events
 * can arrive before the app listens or while a modal is closing, several steps poll or repeat.
 */
import type { Page } from '@playwright/test';
import { type NativeRequest, sendNatively } from './testing/phone.ts';
import type { Platform } from '../server/platform/platform.ts';
import { addDish, dana, expect, test } from './testing/test.ts';

/**
 * Serves for both kinds of links: behind the app's own scheme and behind the address of the
 * website.
 */
const dish = '/location/market-street/menu/eggs-omelets/steak-eggs';

test('the first start shows the welcome page, and later ones the home page', async ({
  page,
  topPage,
  phone,
}) => {
  await page.goto('/');
  await expect(page).toHaveURL(/\/home\/onboarding$/);
  // The app hides the splash screen itself, and it must do so once, not again with a later page.
  await expect.poll(() => phone.calls('SplashScreen', 'hide')).toHaveLength(1);
  // Nothing lies below the welcome page, so the back button puts the app into the background.
  await phone.pressBack();
  await expect.poll(() => phone.calls('App', 'minimizeApp')).toHaveLength(1);
  await topPage.getByRole('link', { name: 'Continue as guest' }).click();
  await expect(topPage.getByRole('heading', { name: 'Good Morning!' })).toBeVisible();
  // The next start reads what this one has stored. Loading the page before the settings are saved
  // could bring the welcome page back.
  await page.waitForFunction(() => localStorage['reduxStore']?.includes('mobileAppSettings'));

  // Loading the page again stands for a new start of the app with the same storage.
  await page.goto('/');
  await expect(topPage.getByRole('heading', { name: 'Good Morning!' })).toBeVisible();
  // The app restores the owner's brightness. It may still be loading the code that listens.
  await expect(async () => {
    // The app acts when it becomes active again, so both events are sent together in each attempt.
    await phone.send('App', 'appStateChange', { isActive: false });
    await phone.send('App', 'appStateChange', { isActive: true });
    expect(await phone.calls('ScreenBrightness', 'setBrightness')).not.toHaveLength(0);
  }).toPass();
});

test('a link to a product closes an open question and opens the product', async ({
  page,
  topPage,
  phone,
}) => {
  await page.goto('/');
  // No product has this name, so the app opens a message that the next link has to close.
  await phone.send('App', 'appUrlOpen', { url: `ravelli://open${dish}-of-last-year` });
  await expect(page.getByText('We could not find the product')).toBeVisible();
  // Builds a full web address from the page's own origin. Such links must work like those with the
  // app's scheme.
  await phone.send('App', 'appUrlOpen', { url: new URL(dish, page.url()).href });
  await expect(topPage.getByRole('heading', { name: 'Steak & Eggs' })).toBeVisible();
  await expect(page.getByText('We could not find the product')).toBeHidden();

  // Links to other sites are ignored.
  await phone.send('App', 'appUrlOpen', { url: `https://elsewhere.example${dish}` });
  // This link names a group order that doesn't exist. Its message shows that the app still handles
  // links after ignoring one.
  await phone.send('BranchDeepLinks', 'init', {
    referringParams: { '+clicked_branch_link': true, $deeplink_path: 'grouporder', order_id: 'no' },
  });
  await expect(page.getByText('We could not find this group order.')).toBeVisible();
});

test('a link opens its page even if a question is about to open', async ({
  page,
  topPage,
  phone,
  platformAddress,
  signInAs,
}) => {
  // With animations, the question can open while the product is closing.
  await page.emulateMedia({ reducedMotion: 'no-preference' });
  await signInAs(dana);
  // The promise below runs its function at once, so this is assigned before anything can call it.
  // The "!" tells TypeScript so.
  let answerFavorite!: () => void;
  const favorite = new Promise<void>((resolve) => (answerFavorite = resolve));
  phone.answer('CapacitorHttp', 'request', async ({ url, ...request }: NativeRequest) => {
    // Holds back the one answer whose path ends in /101 until the test releases it. All other
    // requests pass at once.
    if (new URL(url).pathname.endsWith('/101')) await favorite;
    return sendNatively({ ...request, url: url.replace('http://localhost:4100', platformAddress) });
  });
  await page.goto('/');
  await phone.send('App', 'appUrlOpen', { url: 'ravelli://open/location/foundry-row/menu/sides' });
  await topPage.getByRole('button', { name: 'Order now Bacon' }).click();
  // The product must be open before the answer is released, because the question is supposed to
  // wait behind it.
  await page.getByRole('button', { name: 'Add to Bag' }).waitFor();
  answerFavorite();
  // The question "Confirm Location" is ready to open, but waits until the product is closed.
  const asked = () => phone.calls('CapacitorHttp').map(({ options }) => `${options['url']}`);
  // The request for this restaurant's menu is the sign that the app has moved on after the held
  // answer.
  await expect.poll(() => asked().some((url) => url.includes('/restaurants/7001/menu'))).toBe(true);
  await page.waitForTimeout(1000);
  await phone.send('App', 'appUrlOpen', { url: 'ravelli://open/account/settings' });

  await expect(topPage.getByRole('heading', { level: 1, name: 'Account Settings' })).toBeVisible();
  // Neither the product nor the waiting question may be left in the page, not even hidden.
  await expect(page.locator('ion-modal')).toHaveCount(0);
});

test('the back button leads from a category to the menu, then to the home page', async ({
  page,
  topPage,
  phone,
}) => {
  await page.goto('/');
  await topPage.getByRole('link', { name: 'Continue as guest' }).click();
  await phone.send('App', 'appUrlOpen', { url: 'ravelli://open/location/market-street/menu' });
  await topPage.getByRole('link', { name: 'Sides', exact: true }).last().click();
  await topPage.getByRole('button', { name: /^Category/ }).click();
  const categories = topPage.getByRole('navigation', { name: 'Categories' });
  await expect(categories).toBeVisible();

  await phone.pressBack();
  // The first press only closes the list. The address stays the same, and the second press leaves
  // the category.
  await expect(categories).toBeHidden();
  await expect(page).toHaveURL(/\/menu\/sides$/);
  await phone.pressBack();
  await expect(page).toHaveURL(/\/menu$/);

  // An open list on a page below must not handle the back button.
  await topPage.getByRole('link', { name: 'Sides', exact: true }).last().click();
  await topPage.getByRole('button', { name: /^Category/ }).click();
  // Leaves the list open on purpose, so it lies on the page below the bag.
  await page.getByRole('link', { name: 'My Bag' }).click();
  await expect(page).toHaveURL(/\/my-bag$/);
  await phone.pressBack();
  await expect(page).toHaveURL(/\/menu\/sides$/);
  // Back on its own page, the list is in charge again and takes this press before the page does.
  await phone.pressBack();
  await expect(categories).toBeHidden();

  // The back button first clears the filter, but not that of a page below.
  await topPage.getByRole('button', { name: 'Filter by Lifestyle' }).click();
  await page.getByRole('button', { name: 'Vegan' }).click();
  await page.getByRole('checkbox').check({ force: true });
  await page.getByRole('button', { name: 'Apply' }).click();
  // The filter is part of the address, which is how the test can tell it from the category without
  // a filter.
  await expect(page).toHaveURL(/\/menu\/sides\?filter=vegan$/);
  await page.getByRole('link', { name: 'My Bag' }).click();
  await expect(page).toHaveURL(/\/my-bag$/);
  await phone.pressBack();
  await expect(page).toHaveURL(/\/menu\/sides\?filter=vegan$/);
  // This press removes the filter and stays in the category. The next ones lead to the menu and to
  // the home page.
  await phone.pressBack();
  await expect(page).toHaveURL(/\/menu\/sides$/);
  await phone.pressBack();
  await expect(page).toHaveURL(/\/menu$/);
  await phone.pressBack();
  await expect(page).toHaveURL(/\/home$/);
});

test('the back button leads from checkout to the home page after a start by link', async ({
  page,
  topPage,
  phone,
  platform,
}) => {
  await page.goto('/');
  await phone.send('App', 'appUrlOpen', {
    url: 'ravelli://open/location/market-street/menu/sides',
  });
  await addDish(page, 'Bacon');
  await page.getByRole('link', { name: 'My Bag: 1' }).click();
  // Slows down the check of the bag by two seconds, so the back button can be pressed while the
  // busy screen is up.
  platform.faults.add({ method: 'POST', path: '/api/olo/baskets/*/validate', delayMs: 2000 });
  await topPage.getByRole('button', { name: /^Checkout/ }).click();
  await expect(page.locator('app-default-busy')).toBeVisible();
  await phone.pressBack();
  // Filling in the field works only if checkout has opened, so the press during the busy screen
  // didn't stop it. It also gives the guest something to lose, and going back now asks first.
  await topPage.getByLabel('Zip').fill('60991');
  const question = page.getByRole('dialog', { name: 'Going back to the bag?' });
  await phone.pressBack();
  await expect(question).toBeVisible();
  // With the question open, the back button closes it and stays at checkout.
  await phone.pressBack();
  await expect(question).toBeHidden();
  // A modal that is still closing consumes a press, too, so retry.
  await expect(async () => {
    await phone.pressBack();
    await expect(question).toBeVisible({ timeout: 3000 });
  }).toPass();
  await page.getByRole('button', { name: 'Exit & return to bag' }).click();
  await expect(page).toHaveURL(/\/my-bag$/);
  await phone.pressBack();
  await expect(page).toHaveURL(/\/menu\/sides$/);
  await phone.pressBack();
  await expect(page).toHaveURL(/\/menu$/);
  await phone.pressBack();
  await expect(page).toHaveURL(/\/home$/);
  await phone.pressBack();
  // Exactly one call in the whole test: none of the earlier presses may have left the app.
  await expect.poll(() => phone.calls('App', 'minimizeApp')).toHaveLength(1);
});

test('the back button leaves the app even if pages below would redirect', async ({
  page,
  topPage,
  phone,
}) => {
  // Delivers the invitation as the deep-link plugin does, and returns once its dialog is open.
  const invite = async () => {
    await phone.send('BranchDeepLinks', 'init', {
      referringParams: {
        ...{ '+clicked_branch_link': true, $deeplink_path: 'grouporder', order_id: 'go-open' },
      },
    });
    await page.getByRole('dialog', { name: 'Group Order' }).waitFor();
  };
  // Presses back once for each expected address and then once more, which must leave the app. For
  // the two addresses after joining a waitlist, that makes three presses.
  const stepOut = async (steps: RegExp[]) => {
    // Earlier steps have already left the app, so the count is compared with its value before this
    // step.
    const times = phone.calls('App', 'minimizeApp').length;
    for (const step of steps) {
      await phone.pressBack();
      await expect(page).toHaveURL(step);
    }
    await phone.pressBack();
    await expect.poll(() => phone.calls('App', 'minimizeApp')).toHaveLength(times + 1);
  };
  await page.goto('/');
  await topPage.getByRole('link', { name: 'Continue as guest' }).click();

  await test.step('after declining an invitation', async () => {
    await invite();
    // Opening the link again keeps the invitation.
    await invite();
    await page.getByRole('button', { name: 'Close modal' }).click();
    await expect(page).toHaveURL(/\/order\/change$/);
    // The declined invitation must not open again on the way back. Below the page to change the
    // restaurant comes the home page at once.
    await stepOut([/\/home$/]);
  });
  await test.step('after joining a waitlist', async () => {
    await page.getByText('WaitList', { exact: true }).click();
    await topPage.getByRole('button', { name: 'Get In Line: Market Street' }).click();
    await topPage.getByLabel('First Name').fill('Eva');
    await topPage.getByLabel('Last Name').fill('Lee');
    await topPage.getByLabel('Email').fill('eva@example.com');
    await topPage.getByLabel('Phone').fill('2175550143');
    await topPage.getByRole('button', { name: 'Get In Line', exact: true }).click();
    await expect(page).toHaveURL(/\/waitlist\/info$/);
    // Passes through the waitlists and the home page, but not through the form that the guest has
    // already sent.
    await stepOut([/\/waitlist$/, /\/home$/]);
  });
  await test.step('after joining a group order', async () => {
    await invite();
    await page.getByRole('button', { name: "GOT IT, LET'S GO!" }).click();
    await expect(page).toHaveURL(/\/market-street\/menu$/);
    // The invitation is gone from the history after joining, so the menu leads straight to the
    // home page.
    await stepOut([/\/home$/]);
  });
});

test('a link from the home page to a restaurant works repeatedly', async ({
  page,
  phone,
  signInAs,
}) => {
  await signInAs(dana);
  await page.goto('/');
  // The test starts from a plain home page, whose address lacks the parameters of the link that
  // follows.
  await phone.send('App', 'appUrlOpen', { url: 'ravelli://open/home' });
  await expect(page).toHaveURL(/\/home$/);
  // The second round sends the identical link. An app that compares it with the last one and sees
  // no change would stay on the home page.
  for (const time of [1, 2]) {
    await test.step(`time ${time}`, async () => {
      await phone.send('App', 'appUrlOpen', {
        url: 'ravelli://open/home?loc=foundry-row&pdp=bacon',
      });
      await expect(page).toHaveURL(/\/location\/foundry-row\/menu\/sides\/bacon$/);
      await phone.pressBack();
      await expect(page).toHaveURL(/\/home$/);
    });
  }
});

test('a link opens a party that has joined the waitlist in a browser', async ({
  page,
  topPage,
  phone,
  platform,
}) => {
  interface LinkedParty {
    size: number;
    isAtFoundryRow?: boolean;
    isOver?: boolean;
  }
  // Registers a party directly with the platform, as if the guest had joined in a browser, and
  // then sends the link for it. The sizes differ between the parties, so the text "Party of 4"
  // tells which one the app shows.
  const followLinkOf = ({ size, isAtFoundryRow, isOver }: LinkedParty) => {
    // The restaurant has one number for the link and another for the waitlist's merchant, and the
    // two must fit together. Without the option, both belong to Market Street.
    const [store_id, merchantId] = isAtFoundryRow ? ['7002', 'm-1002'] : ['7001', 'm-1001'];
    const party = platform.waitlist.join({
      ...{ merchantId, name: 'Eva Lee', size, requests: ['By the window'] },
      ...{ phone: '+12175550143', email: null },
    });
    // The party is canceled before the link is sent, so the app learns about it from the
    // platform's answer.
    if (isOver) platform.waitlist.cancel(party);
    const { id } = party;
    return phone.send('BranchDeepLinks', 'init', {
      referringParams: {
        ...{ '+clicked_branch_link': true, $deeplink_path: 'waitlist' },
        ...{ party_id: id, store_id, first_name: 'Eva', last_name: 'Lee' },
      },
    });
  };
  await page.goto('/');
  // Makes a request for the party fail. The app must show a message and be ready for the next
  // link, which then works.
  platform.faults.add({ method: 'GET', path: '/api/olo-engage/*', status: 500 });
  await followLinkOf({ size: 5 });
  await page.getByRole('button', { name: 'Ok', exact: true }).click();
  await followLinkOf({ size: 4 });
  await expect(page).toHaveURL(/\/waitlist\/\w+$/);
  await expect(topPage).toContainText('Party of 4');
  await expect(topPage).toContainText('By the window');

  // A guest who is already on the waitlist keeps their place.
  await page.getByText('Home', { exact: true }).click();
  await followLinkOf({ size: 5 });
  await expect(page).toHaveURL(/\/waitlist\/\w+$/);
  await expect(topPage).toContainText('Party of 4');

  // The same applies to another waitlist, unless that party waits and the guest chooses to switch.
  await followLinkOf({ size: 6, isAtFoundryRow: true, isOver: true });
  await expect(page.getByText('The party in this link is no longer')).toBeVisible();
  await page.getByRole('button', { name: 'Ok', exact: true }).click();
  // This party is still waiting, so the app asks before it gives up the place at Market Street.
  await followLinkOf({ size: 6, isAtFoundryRow: true });
  await expect(page.getByText("You're in line at Market Street.")).toBeVisible();
  await page.getByRole('button', { name: 'Switch Lines' }).click();
  await expect(topPage).toContainText('Party of 6');
  await expect(topPage).toContainText('Foundry Row');
});

test('returning from Google continues where the guest left', async ({
  page,
  topPage,
  phone,
  platform,
}) => {
  // Goes to Google and returns with a login code for the given user. What happens in between, such
  // as a restart of the app, can be passed as a function.
  const comeBackAs = async (userId: string, meanwhile?: () => Promise<unknown>) => {
    const left = phone.calls('Browser', 'open').length;
    await page.getByRole('button', { name: 'Continue with Google' }).click();
    // The app must have opened the browser before the answer comes back. The count is relative,
    // because this function runs more than once in the test.
    await expect.poll(() => phone.calls('Browser', 'open').length).toBe(left + 1);
    await meanwhile?.();
    const code = platform.users.createLoginCode(platform.users.get(userId)!);
    await phone.send('App', 'appUrlOpen', { url: `ravelli://open/oauth/callback?code=${code}` });
  };
  // The code itself is valid, but this app has not started a sign-in. It has to refuse the code,
  // or a link could sign a guest in to an account they didn't choose.
  const code = platform.users.createLoginCode(platform.users.get(dana)!);
  await page.goto('/');
  await phone.send('App', 'appUrlOpen', { url: `ravelli://open/oauth/callback?code=${code}` });
  await page.getByText('or was started somewhere else.').waitFor();
  await phone.send('App', 'appUrlOpen', {
    url: 'ravelli://open/location/market-street/menu/sides',
  });
  await addDish(page, 'Bacon');

  await test.step('after a restart of the app, a new account can be canceled', async () => {
    await phone.send('App', 'appUrlOpen', { url: 'ravelli://open/account/get-started' });
    // The page loads again while the guest is at Google, so what the app needs for the return must
    // come from its storage. This user has no finished account and gets to the form for a new one.
    await comeBackAs('us-0004', () => page.goto('/'));
    await expect(page).toHaveURL(/\/account\/signup$/);
    await topPage.getByRole('button', { name: 'Cancel' }).click();
    await expect(page).toHaveURL(/\/account\/get-started$/);
    // The first "Cancel" leads back to the choice of how to sign in, the second to the menu where
    // the guest was before.
    await topPage.getByRole('button', { name: 'Cancel' }).click();
    await expect(page).toHaveURL(/\/menu\/sides$/);
  });

  await test.step('an existing account creates the group order that needed it', async () => {
    await page.getByRole('link', { name: 'My Bag' }).click();
    await topPage.getByRole('button', { name: 'Create Group Order' }).click();
    await comeBackAs(dana);
    // The invitation opens without another tap on "Create Group Order". The app has remembered the
    // wish across the sign-in.
    await page.getByRole('button', { name: /order_id=/ }).waitFor();
    await page.getByRole('button', { name: 'Close modal' }).click();
    await expect(topPage.getByText('Group Order in Progress')).toBeVisible();
  });
});

test("a dish that isn't delivered can be picked up instead", async ({
  page,
  topPage,
  phone,
  signInAs,
}) => {
  await signInAs(dana);
  await page.goto('/');
  await phone.send('App', 'appUrlOpen', { url: 'ravelli://open/order/actions/delivery' });
  await topPage.getByRole('button', { name: 'Select' }).first().click();
  await page.getByRole('button', { name: 'Continue' }).click();
  await expect(page).toHaveURL(/\/order\/market-street\/menu$/);
  await topPage.getByRole('link', { name: 'Sides', exact: true }).last().click();
  await topPage.getByRole('button', { name: 'Order now Fruit Cup' }).click();
  // For delivery, this dish offers a change of the order type in place of "Add to Bag".
  await page.getByRole('button', { name: 'Change Order Type' }).click();

  // The text picks the right modal, since the one with the dish may still be in the page.
  const modal = page.locator('ion-modal', { hasText: 'Select Order Type' });
  await modal.getByRole('button', { name: 'Pickup' }).click();
  await modal.getByRole('button', { name: 'Continue' }).click();
  await page.getByRole('button', { name: 'Continue' }).click();
  // The dish is open and can be ordered, and the guest didn't have to look for it again.
  await expect(page.getByRole('button', { name: 'Add to Bag' })).toBeVisible();
});

test('changes of the profile send the push token', async ({ page, topPage, phone, signInAs }) => {
  await signInAs(dana);
  await page.goto('/');
  // The phone reports its push token through this event. The requests checked below must contain
  // the same value.
  await phone.send('PushNotifications', 'registration', { value: 'address-of-this-phone' });
  await phone.send('App', 'appUrlOpen', { url: 'ravelli://open/account/settings' });
  await topPage.getByText('Yes, send me emails').click();
  await expect(topPage.getByRole('status').filter({ hasText: 'updated' })).toHaveCount(1);

  const requests = phone.calls('CapacitorHttp').map(({ options }) => options);
  // Takes the first PUT request, which is the one from the changed setting. Only the listed parts
  // have to match, so other headers and data are allowed.
  expect(requests.find(({ method }) => method === 'PUT')).toMatchObject({
    headers: { Authorization: expect.stringMatching(/^Bearer /), 'X-Device-Id': 'played-phone' },
    data: { gcmToken: 'address-of-this-phone' },
  });

  await test.step('logging out and in again sends it, too', async () => {
    await topPage.getByRole('button', { name: 'Log Out' }).click();
    await page.getByRole('button', { name: 'Yes, Logout' }).click();
    await expect(page).toHaveURL(/\/home/);
    const isLogout = ({ options }: { options: Record<string, unknown> }) =>
      String(options['url']).endsWith('/profiles/logout');
    // The request may go out after the page has changed, so this looks again until it is there. It
    // needs the authorization, so the app mustn't forget the session before sending it.
    await expect
      .poll(() => phone.calls('CapacitorHttp').find(isLogout)?.options)
      .toMatchObject({
        headers: { Authorization: expect.stringMatching(/^Bearer /) },
        data: { gcmToken: 'address-of-this-phone' },
      });
    await phone.send('App', 'appUrlOpen', { url: 'ravelli://open/account/get-started' });
    await page.getByRole('textbox', { name: 'Phone' }).fill('217 555 0143');
    // Remembers how often the keyboard was hidden so far, because other pages may have done so,
    // too.
    const hidden = phone.calls('Keyboard', 'hide').length;
    await page.getByRole('button', { name: 'Continue', exact: true }).click();
    await expect(page).toHaveURL(/\/account\/login$/);
    await page.getByRole('textbox', { name: 'Code' }).fill('123456');
    // The keyboard stays open for the code.
    expect(phone.calls('Keyboard', 'hide')).toHaveLength(hidden);
    await topPage.getByRole('button', { name: 'Log in' }).click();
    await expect(page).toHaveURL(/\/home/);
    const logins = phone
      .calls('CapacitorHttp')
      .filter(({ options }) => String(options['url']).endsWith('/profiles/login'));
    // Looks at the latest login, since the list covers the whole test.
    expect(logins.at(-1)?.options).toMatchObject({ data: { gcmToken: 'address-of-this-phone' } });
  });

  // The product opens below the question for the restaurant.
  await phone.send('App', 'appUrlOpen', { url: `ravelli://open${dish}` });
  await expect(topPage).toContainText('Grilled sirloin beside two eggs.');
});

test('an outdated version has to be updated', async ({ page, phone }) => {
  // Must be set before the app starts. The app takes this as the version it needs and finds itself
  // too old.
  phone.answer('FirebaseRemoteConfig', 'getString', { value: '99.1' });
  // The phone opens the store in its own app.
  const opened: string[] = [];
  // Replaces the browser's "open" with a function that notes the address here in the test, so no
  // window opens.
  await page.exposeFunction('open', (address: string) => void opened.push(address));
  await page.goto('/');
  const update = page.getByRole('button', { name: 'Update' });
  await expect(page.getByText('App Update Required')).toBeVisible();
  // Escape must not get rid of the message. If it did, the tap on the button would fail.
  await page.keyboard.press('Escape');
  await update.click();
  await expect(update).toBeHidden();
  expect(opened).toEqual([expect.stringMatching(/elsewhere$/)]);
  // The message returns with a guest who hasn't updated.
  await phone.send('App', 'appStateChange', { isActive: false });
  await phone.send('App', 'appStateChange', { isActive: true });
  await expect(update).toBeVisible();
});

/** Blocks the next request for a restaurant with a bot challenge. */
function challenge(platform: Platform): void {
  // Cloudflare marks a challenge with this header, which sets it apart from an ordinary 403. The
  // fault is used up by one request, so the app succeeds when it repeats it.
  platform.faults.add({
    ...{ method: 'GET', path: '/api/stores/*', status: 403 },
    ...{ headers: { 'cf-mitigated': 'challenge' }, body: { message: 'Are you human?' } },
  });
}

test('a guest who passes a bot challenge continues', async ({ page, topPage, phone, platform }) => {
  challenge(platform);
  await page.goto('/');
  await phone.send('App', 'appUrlOpen', { url: `ravelli://open${dish}` });
  // The app first checks if the challenge was solved without the guest.
  const sent = (path: string) =>
    phone.calls('CapacitorHttp').filter(({ options }) => `${options['url']}`.includes(path));
  await expect.poll(() => sent('/managed-challenge-redirect')).toHaveLength(1);
  // Gives the app half a second to do something wrong. It must neither close the browser nor
  // repeat the blocked request before the guest has passed.
  await page.waitForTimeout(500);
  expect(phone.calls('InAppBrowser', 'close')).toHaveLength(0);
  expect(sent('/api/stores')).toHaveLength(1);
  // The page after the challenge hands over its results behind the "#". The app has to decode
  // them, so "Browser%20of%20the%20phone" becomes "Browser of the phone".
  await phone.send('InAppBrowser', 'browserPageNavigationCompleted', {
    url: 'http://localhost:4100/hello#cf_clearance=passed&user-agent=Browser%20of%20the%20phone',
  });
  await expect(topPage.getByRole('heading', { name: 'Steak & Eggs' })).toBeVisible();

  expect(phone.calls('InAppBrowser', 'openInWebView')).toHaveLength(1);
  expect(phone.calls('CapacitorCookies', 'setCookie')[0]?.options).toMatchObject({
    ...{ url: 'http://localhost:4100', key: 'cf_clearance', value: 'passed' },
  });
  // The clearance belongs to the browser that solved the challenge, so later requests have to name
  // the same user agent.
  expect(phone.calls('CapacitorHttp').at(-1)?.options).toMatchObject({
    headers: { 'User-Agent': 'Browser of the phone' },
  });
});

test('a bot challenge that needs no guest ends by itself', async ({
  page,
  topPage,
  phone,
  platform,
}) => {
  challenge(platform);
  // Answers the app's check with a redirect, which means that the challenge has been solved
  // without the guest.
  platform.faults.add({
    path: '/managed-challenge-redirect',
    status: 302,
    headers: { location: '/hello' },
  });
  await page.goto('/');
  await phone.send('App', 'appUrlOpen', { url: `ravelli://open${dish}` });
  await expect(topPage.getByRole('heading', { name: 'Steak & Eggs' })).toBeVisible();
  // The order matters: the browser opens for the challenge and is closed by the app, with no other
  // call in between.
  expect(phone.calls('InAppBrowser').map(({ method }) => method)).toEqual([
    'openInWebView',
    'close',
  ]);
  // Otherwise, the app couldn't read the browser's cookies.
  expect(phone.calls('InAppBrowser')[0]?.options).toMatchObject({
    options: { android: { isIsolated: false } },
  });
});

test('pulling down refreshes a product', async ({ page, topPage, phone, platform }) => {
  await page.goto('/');
  await phone.send('App', 'appUrlOpen', { url: new URL(dish, page.url()).href });
  const add = topPage.getByRole('button', { name: 'Add to Bag' });
  await expect(add).toContainText('$17.50');
  // Changes the price on the platform after the product is on the screen. The app can't know about
  // it until it loads the product again.
  platform.menus.change(1206, { cost: 19 });

  // The short timeout makes a failed attempt end after three seconds, so that the next pull can
  // start.
  await pullDown(page, () => expect(add).toContainText('$19.00', { timeout: 3000 }));
});

test('pulling down refreshes the restaurants', async ({ page, topPage, phone, platform }) => {
  await page.goto('/');
  await phone.send('App', 'appUrlOpen', { url: 'ravelli://open/order/search/Quillhaven' });
  const start = topPage.getByRole('button', { name: 'Start an Order: Market Street' });
  await expect(start).toBeVisible();
  // Changes the platform's own record, so the next answer for this restaurant says that it takes
  // no orders online.
  platform.restaurants.find(7001).supportsonlineordering = false;

  const closed = topPage.getByRole('button', { name: /^Ordering Unavailable: Market/ });
  await pullDown(page, () => expect(closed).toBeVisible({ timeout: 3000 }));
  // The old button must be gone, too. Otherwise, the list would show the restaurant twice.
  await expect(start).toBeHidden();
});

/**
 * Pulls down until the page shows the change. Retries, because the page may not be ready at first.
 */
async function pullDown({ mouse }: Page, showsNews: () => Promise<void>): Promise<void> {
  await expect(async () => {
    await mouse.move(200, 300);
    await mouse.down();
    // Moves 300 pixels in 15 steps of 20, because a gesture is recognized from a series of moves
    // rather than from one jump.
    await mouse.move(200, 600, { steps: 15 });
    await mouse.up();
    // Has to reject if the change isn't visible. The rejection is what makes the whole pull start
    // over.
    await showsNews();
  }).toPass();
}
