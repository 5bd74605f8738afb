/*
 * Checks that pages and modals stay clear of the notch and the home indicator, by overriding the
 * safe area insets of the browser. Each test calls addNotch before it opens a page, so the insets
 * apply from the first layout. The expected positions are derived from the same insets: 34 at the
 * bottom of an upright phone, and 59 on either side of one held sideways.
 */
import type { Page } from '@playwright/test';
import { expect, test } from './testing/test.ts';

test.skip(({ hasTouch }) => !hasTouch, 'Only phones have a notch.');

const menu = '/location/market-street/menu';
const notch = 59;

/** Simulates a phone with a notch and a home indicator. */
async function addNotch(page: Page, isSideways = false): Promise<void> {
  const insets = isSideways
    ? { left: notch, leftMax: notch, right: notch, rightMax: notch, bottom: 21, bottomMax: 21 }
    : { top: notch, topMax: notch, bottom: 34, bottomMax: 34 };
  // Such sessions exist only in browsers based on Chromium, so these tests can't run in others.
  const browser = await page.context().newCDPSession(page);
  await browser.send('Emulation.setSafeAreaInsetsOverride', { insets });
}

test('the last category in the list can be tapped', async ({ page, topPage }) => {
  await addNotch(page);
  await page.goto(`${menu}/sides`);
  await topPage.getByRole('button', { name: /^Category/ }).click();
  const list = topPage.getByRole('navigation', { name: 'Categories' });
  // At the end of the list, the last link is as far up as it can get. If it is still covered
  // there, the guest can't reach it.
  await list.evaluate((element) => element.scrollTo({ top: element.scrollHeight }));
  const last = list.getByRole('link').last();
  const address = await last.getAttribute('href');
  // Unlike a click on the link, this doesn't scroll the page.
  const { x, y, height } = (await last.boundingBox())!;
  await page.mouse.click(x + 50, y + height / 2);
  await expect(page).toHaveURL(address!);
});

test('a modal has room for the home indicator from the start', async ({ page, topPage }) => {
  // The opening animation has to run, because a change of height during it is what this test looks
  // for.
  await page.emulateMedia({ reducedMotion: 'no-preference' });
  await addNotch(page);
  await page.goto(`${menu}/sides`);
  // Not awaited yet, because the listener must be waiting before the tap below opens the modal.
  const heights = page.evaluate(async () => {
    const { target } = await new Promise<Event>((opens) =>
      addEventListener('ionModalWillPresent', opens, { once: true }),
    );
    const seen = new Set<number>();
    for (let frame = 0; frame < 60; frame++) {
      await new Promise(requestAnimationFrame);
      seen.add((target as Element).firstElementChild!.clientHeight);
    }
    // The set keeps distinct heights, so a modal that shrinks from 700 to 666 while it opens would
    // leave two entries and fail. Zero is dropped, as it only means that there was no layout yet.
    return [...seen].filter(Boolean);
  });
  await topPage.getByRole('button', { name: 'Order now Bacon' }).click();
  expect(await heights).toHaveLength(1);
  const add = await page.getByRole('button', { name: 'Add to Bag' }).boundingBox();
  // On a screen 844 high, the button must end above 810, where the area of the home indicator
  // starts.
  expect(add!.y + add!.height).toBeLessThan(844 - 34);
});

test('pages and modals begin beside the notch of a phone held sideways', async ({
  page,
  topPage,
}) => {
  await page.setViewportSize({ width: 667, height: 375 });
  await addNotch(page, true);
  await page.goto(`${menu}/sides`);
  await topPage.getByRole('heading', { name: 'Sides' }).waitFor();
  // The inset applies on both sides, so the page starts at 59 and is 667 - 118 = 549 wide.
  expect(await topPage.boundingBox()).toMatchObject({ x: notch, width: 667 - 2 * notch });
  await topPage.getByRole('button', { name: 'Order now Bacon' }).click();
  const modal = await page.getByRole('dialog').boundingBox();
  expect(modal!.x).toBeGreaterThanOrEqual(notch);
  expect(modal!.x + modal!.width).toBeLessThanOrEqual(667 - notch);
});
