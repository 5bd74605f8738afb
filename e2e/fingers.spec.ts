/*
 * Tests what a finger does when the screen changes beneath it, and is skipped without a touch
 * screen. Two tables generate the tests: one swipes on a page or modal that a tap has just opened,
 * the other taps a second time after the first tap has changed the screen. Both measure a place
 * once and reuse its coordinates, because locating the element again would follow it to wherever
 * it has moved.
 */
import type { Locator, Page } from '@playwright/test';
import { Finger } from './testing/finger.ts';
import { addDish, dana, expect, middleOf, test } from './testing/test.ts';

test.skip(({ hasTouch }) => !hasTouch, 'Guests at a desk have a mouse.');

const sides = '/location/market-street/menu/sides';

/**
 * Each entry names the page to start from, the control to tap, and something in the new content
 * whose position shows whether it has scrolled.
 */
const openings = {
  page: {
    from: '/home',
    control: (page: Page) => page.getByRole('link', { name: 'Order Now' }),
    content: (page: Page) => page.getByRole('heading', { name: 'Start an Order' }),
  },
  modal: {
    from: sides,
    control: (page: Page) => page.getByRole('button', { name: 'Filter by Lifestyle' }),
    content: (page: Page) => page.getByRole('button', { name: 'Vegetarian' }),
  },
};

for (const [what, { from, control, content }] of Object.entries(openings)) {
  test(`a new ${what} scrolls where the guest has just tapped`, async ({ page }) => {
    await page.setViewportSize({ width: 390, height: 500 });
    const finger = await Finger.on(page);
    await page.goto(from);
    // The place is measured before the tap. The swipe starts at the same point, which belongs to
    // the new page or modal by then.
    const place = await middleOf(control(page));
    await finger.tap(place);
    const before = await content(page).boundingBox();
    await finger.swipe(place, 100);
    const after = await content(page).boundingBox();
    // The swipe covers 100 pixels, and more than 50 must arrive. Content at y = 300 has to end
    // above 250.
    expect(after!.y).toBeLessThan(before!.y - 50);
  });
}

/** Everything that a test with a bag needs. */
interface Guest {
  page: Page;
  topPage: Locator;
  bag: Locator;
  finger: Finger;
}

/** In each case, the second tap hits something else that is in the same place by then. */
const secondTaps: Record<string, (guest: Guest) => Promise<void>> = {
  'on a dish does not close its modal': async ({ page, topPage, finger }) => {
    const dish = topPage.getByRole('button', { name: 'Order now Fruit Cup' });
    const { x, y } = await middleOf(dish);
    // The modal's close button appears here.
    const corner = { x: x + 64, y: y - 62 };
    await finger.tap(corner);
    const add = page.getByRole('button', { name: 'Add to Bag' });
    await add.waitFor();
    await finger.tap(corner);
    // The modal is still visible right after the tap, so the check below would pass too early
    // without this pause. The other cases pause for the same reason.
    await page.waitForTimeout(1000);
    await expect(add).toBeVisible();
  },

  'on "Checkout" does not pay with the saved card': async ({ page, topPage, bag, finger }) => {
    await bag.click();
    // "Place Order" ignores taps for a second, which would be too short on a busy machine.
    const browser = await page.context().newCDPSession(page);
    await browser.send('Animation.enable');
    // At a rate of 0.1, an animation of one second takes ten, so the second tap comes well before
    // its end.
    await browser.send('Animation.setPlaybackRate', { playbackRate: 0.1 });
    const place = await middleOf(topPage.getByRole('button', { name: /^Checkout/ }));
    await finger.tap(place);
    await expect(topPage.getByRole('button', { name: /^Place Order/ })).toBeEnabled();
    await page.waitForTimeout(1000);
    await finger.tap(place);
    await page.waitForTimeout(1000);
    await expect(page).toHaveURL('/order/checkout');
  },

  'that ends after the busy screen does not buy the next suggestion': async (guest) => {
    const { page, topPage, bag, finger } = guest;
    await bag.click();
    const suggestion = topPage.locator('app-suggestions').getByRole('button').first();
    // With the lines out of view, the browser keeps the suggestions in place when another line appears.
    await suggestion.evaluate((card) => card.scrollIntoView());
    const place = await middleOf(suggestion);
    const busy = page.locator('app-default-busy');
    await finger.tap(place);
    await busy.waitFor();
    // The finger goes down while the busy screen is still there and is lifted after it has gone.
    // The tap thus starts on one element and ends over another.
    await finger.press(place);
    await busy.waitFor({ state: 'hidden' });
    await finger.lift();
    await page.waitForTimeout(1000);
    // Bacon and the first suggestion make 2. A second suggestion would make 3.
    await expect(bag).toHaveText('2');
  },
};

for (const [what, tapTwice] of Object.entries(secondTaps)) {
  test(`a second tap ${what}`, async ({ page, topPage, signInAs }) => {
    await signInAs(dana);
    await page.goto(sides);
    await page.getByRole('button', { name: 'Browse Menu' }).click();
    await addDish(page, 'Bacon');
    const bag = page.getByRole('link', { name: 'My Bag' });
    // The first product must have arrived, or the counts that the cases check later would be
    // unreliable.
    await expect(bag).toHaveText('1');
    await tapTwice({ page, topPage, bag, finger: await Finger.on(page) });
  });
}
