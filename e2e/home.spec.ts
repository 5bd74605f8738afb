/*
 * Checks the home page for new and returning guests: greeting, countdown, offers, the first
 * carousel and the way to an order. The platform's clock decides what the page shows, and its
 * journal tells which requests were made. Most tests look at what is in the viewport rather than
 * what exists, because much of the page lies below the fold.
 */
import { expectAccessible } from './testing/accessibility.ts';
import { dana, expect, test } from './testing/test.ts';

test('a new guest sees the home page and can start an order', async ({
  page,
  topPage,
  platform,
}) => {
  await page.goto('/');

  await expect(topPage.getByRole('heading', { name: 'Good Morning!' })).toBeVisible();
  await expect(topPage.getByRole('heading', { name: 'The harvest is in' })).toBeVisible();
  await expect(topPage.getByRole('timer')).toContainText('09 days');
  // The page prefetches the data, and the app reuses the response.
  expect(await page.evaluate(() => 'earlyAnswers' in window)).toBe(true);
  const { requests } = platform.journal;
  // One request means that the app took over the prefetched answer. Two would mean that it asked
  // again.
  expect(requests.filter(({ url }) => url.includes('CountdownTimer'))).toHaveLength(1);
  await expectAccessible(page);

  await topPage.getByRole('button', { name: 'See Details' }).click();
  await expect(topPage.getByRole('heading', { name: 'Maple Squash Hash' })).toBeVisible();
  // The focus has to move into the details, so that guests with a keyboard or a screen reader
  // continue there.
  await expect(topPage.getByRole('button', { name: 'Back' })).toBeFocused();
  await expectAccessible(page);
  await topPage.getByRole('button', { name: 'Back' }).click();

  await topPage.getByRole('link', { name: 'Order Now' }).click();
  await expect(page).toHaveURL(/\/order$/);
  await expect(topPage.getByRole('heading', { name: 'Start an Order' })).toBeVisible();
});

test('on a phone held sideways, the whole button to order is in view', async ({
  page,
  topPage,
}) => {
  await page.setViewportSize({ width: 844, height: 390 });
  await page.goto('/');
  await expect(topPage.getByRole('link', { name: 'Order Now' })).toBeInViewport({ ratio: 1 });
});

test('a user can open their offers from a link and from the menu', async ({
  page,
  topPage,
  signInAs,
}) => {
  await signInAs(dana);
  await page.goto('/home#offersSection');

  const offers = topPage.getByRole('heading', { name: 'Your offers' });
  // The address names the section, so the page has to scroll there without help from the test.
  await expect(offers).toBeInViewport();
  // Scrolls with the wheel, because the page follows the section until the guest scrolls.
  await offers.hover();
  await page.mouse.wheel(0, -5000);
  // The offers must be out of view now, or the check after the menu would pass without any
  // scrolling.
  await expect(offers).not.toBeInViewport();
  // The button's name is either exactly "Menu" or contains the user's name, depending on the
  // layout.
  await page
    .getByRole('button', { name: /^Menu$|Dana/ })
    .first()
    .click();
  await page.getByRole('button', { name: 'Your offers' }).click();
  await expect(offers).toBeInViewport();
  await topPage.getByRole('button', { name: 'Redeem Free Juice' }).click();
  await expect(page.getByRole('button', { name: 'Start an Online Order' })).toBeVisible();
});

test('the greeting opens after the page has loaded', async ({ page, platform }) => {
  const saturday = Date.parse('2026-03-14T14:00:00Z');
  // Moves the platform to a Saturday before the page loads. The greeting is meant for weekend
  // mornings, so the page must see this time from its start.
  platform.reset(saturday);
  await page.goto('/');
  const greeting = page.getByRole('dialog', { name: 'Weekend mornings are busy' });
  await expect(greeting).toBeVisible();
  await page.getByRole('button', { name: 'Got it' }).click();
  await expect(greeting).toBeHidden();
});

test.describe('with motion', () => {
  // Allows animations for this group, since the test depends on a carousel that moves.
  test.use({ reducedMotion: 'no-preference' });

  test('a swipe moves on from the slide with the video', async ({ page, topPage, hasTouch }) => {
    test.skip(!hasTouch, 'Only phones have a touch screen.');
    // Without this, the connection counts as slow, and the video doesn't play.
    await page.addInitScript(() => Object.defineProperty(navigator, 'connection', {}));
    await page.goto('/');
    const browser = await page.context().newCDPSession(page);
    const swipe = async () => {
      // Goes from x = 350 to x = 60 in steps of 10, which makes one start and 29 moves. The finger
      // travels left, so the next slide comes in.
      for (let x = 350; x > 50; x -= 10) {
        const type = x === 350 ? 'touchStart' : 'touchMove';
        await browser.send('Input.dispatchTouchEvent', { type, touchPoints: [{ x, y: 200 }] });
      }
      // The end of a touch is sent without points, because no finger is left on the screen.
      await browser.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] });
    };
    const slides = topPage.locator('app-hero-slide');
    // Before the carousel is set up, nothing would react to the swipe.
    await topPage.locator('app-carousel').first().locator('.swiper-initialized').waitFor();
    await swipe();
    await expect(slides.nth(1)).toBeInViewport({ ratio: 1 });
    // The second swipe has to start on a slide that already contains its video, or the test would
    // miss its point.
    await slides.nth(1).locator('video').waitFor();
    await swipe();
    await expect(slides.nth(2)).toBeInViewport({ ratio: 1 });
  });
});
