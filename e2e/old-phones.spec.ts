/*
 * Runs the app without several newer browser functions and checks that links, analytics, notes and
 * the loading of code still work. The functions are removed by an init script, which runs in every
 * new document before the app's own code, so they are also absent after a reload. The tests of
 * notes and of code loading go further and intercept scripts, either to change their text or to
 * block them.
 */
import { addDish, dana, expect, tapAfterNewRelease, test } from './testing/test.ts';

test.skip(({ hasTouch }) => !hasTouch);

// Phones with iOS 15 or 16 lack some or all of these functions.
test.beforeEach(({ page }) =>
  page.addInitScript(() => {
    Reflect.deleteProperty(URL, 'canParse');
    // This property is defined on the prototype, so it must be deleted there and not on a single
    // object. The same holds for userActivation.
    Reflect.deleteProperty(URLSearchParams.prototype, 'size');
    Reflect.deleteProperty(AbortSignal, 'timeout');
    Reflect.deleteProperty(Navigator.prototype, 'userActivation');
  }),
);

test('a link opens its page in the installed app', async ({ page, topPage, phone }) => {
  await page.goto('/');
  // Text that can't be parsed as a URL must not break the handler, as the valid link that follows
  // still has to work.
  await phone.send('App', 'appUrlOpen', { url: 'not a link' });
  await phone.send('App', 'appUrlOpen', {
    url: 'ravelli://open/location/market-street/menu/sides',
  });
  await expect(topPage.getByRole('heading', { name: 'Sides' })).toBeVisible();
});

test('analytics report the page and its campaign', async ({ page }) => {
  await page.goto('/order?utm_source=news');
  // Converting the entries to text finds the address at whatever depth it is stored. The report
  // can come after the page has loaded, hence the polling below.
  const reported = () => page.evaluate(() => JSON.stringify(Object(window).dataLayer));
  await expect.poll(reported).toContain('/order?utm_source=news');
});

test('notes are text below their line', async ({ page, topPage, signInAs }) => {
  // The browser doesn't recognize popovers by another name.
  await page.route('/*.js', async (route) => {
    const response = await route.fetch();
    const code = await response.text();
    // The same replacement in each of these scripts keeps the names consistent with one another,
    // so only the browser's own support is lost.
    await route.fulfill({ response, body: code.replaceAll('popover', 'unknown') });
  });
  const expectNote = async (text: string, { after, before }: { after: string; before: string }) => {
    const note = topPage.getByText(text);
    await expect(note).toBeVisible();
    const [start, lineStart] = [
      await note.boundingBox(),
      await topPage.getByText(after).first().boundingBox(),
    ];
    // A note that is centered on the screen or placed beside its line would start at another
    // position.
    expect(start!.x).toBe(lineStart!.x);
    // Fails if the note covers the next line.
    await topPage.getByText(before, { exact: true }).click({ trial: true });
  };

  await signInAs(dana);
  await page.goto('/account/settings');
  await expectNote('To change your email', { after: 'Email', before: 'Phone Number' });
  await page.goto('/location/market-street/menu/sides');
  await page.getByRole('button', { name: 'Browse Menu' }).click();
  await addDish(page, 'Bacon');
  await page.getByRole('link', { name: 'My Bag: 1' }).click();
  await topPage.getByRole('button', { name: 'Service Fees' }).click();
  await expectNote('Covers compostable boxes.', { after: 'Packaging', before: 'Tip (10%)' });
  // Scripts that are prefetched can still be waiting.
  await page.unrouteAll({ behavior: 'ignoreErrors' });
});

test('code that fails to load can be retried, and a new release reloads the app', async ({
  page,
}) => {
  const change = page.getByRole('button', { name: 'Change, Edit Order Details' });
  await page.route('**/*.js', (route) => route.abort());
  await page.goto('/location/market-street/menu');
  const tryAgain = page.getByRole('button', { name: 'Try Again' });
  await tryAgain.waitFor();
  // The block must end before the retry, or that would fail as well.
  await page.unroute('**/*.js');
  await tryAgain.click();
  await change.waitFor();
  // Otherwise, the message below could be about code that is loaded in advance.
  await page.waitForLoadState('networkidle');

  // The page itself is complete by now, so this affects only the code that the next tap needs.
  await page.route('**/*.js', (route) => route.abort());
  await change.click();
  await expect(page.getByText('This could not be loaded. Please try again.')).toBeVisible();

  await page.unroute('**/*.js');
  // Waiting starts before the tap, as the load event could otherwise pass unnoticed.
  const reload = page.waitForEvent('load');
  await tapAfterNewRelease(page.getByRole('link', { name: 'My Bag' }));
  await reload;
  // The tap isn't lost in the reload: the guest still arrives at the page that the link points to.
  await expect(page).toHaveURL('/order/my-bag');
});
