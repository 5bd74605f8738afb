/*
 * Covers the finder when the phone gives no exact position: access refused, location services
 * disabled, only a rough location allowed, or a position that can't be found. In the first test
 * the browser has no permission and the guest types a city instead. The others answer the phone's
 * plugin calls themselves, open the order page through an app link, and search again after the
 * answer has changed.
 */
import { expectAccessible } from './testing/accessibility.ts';
import { expect, test } from './testing/test.ts';

test('a guest who refuses location access can search by city', async ({ page, topPage }) => {
  // The handler neither answers nor continues the request, so the animation never arrives and the
  // still image must take its place.
  await page.route('**/avocado-lottie.json', () => undefined);
  await page.goto('/order');
  const reproach = topPage.getByText('location services must be enabled');
  await expect(topPage.getByText('Share your location')).toBeVisible();
  await expect(topPage.locator('img[src$="avocado-still.svg"]')).toBeVisible();
  // Opening the page must not show this message yet. It belongs to the tap on Search Nearby.
  await expect(reproach).toBeHidden();
  await topPage.getByRole('button', { name: 'Search Nearby' }).click();
  await expect(reproach).toBeVisible();
  await expectAccessible(page);

  const place = topPage.getByRole('combobox', { name: 'Enter your city or ZIP code' });
  await place.fill('zzz');
  await place.press('Enter');
  await expect(topPage.getByText("We can't find what you're looking for.")).toBeVisible();
  await topPage.getByRole('button', { name: 'Search Nearby' }).click();
  // Searching nearby discards the failed "zzz", even though the location is still refused.
  await expect(place).toHaveValue('');

  await place.fill('quill');
  await expect(topPage.getByRole('option')).toHaveCount(2);
  await expectAccessible(page);
  // ArrowDown moves to an option and Enter takes it, which replaces the typed "quill" with the
  // full place name.
  await place.press('ArrowDown');
  await place.press('Enter');

  await expect(place).toHaveValue('Quillhaven, IL, 60991');
  await topPage.getByRole('button', { name: 'Start an Order: Market Street' }).click();
  await page.getByRole('button', { name: 'Continue' }).click();
  await expect(page).toHaveURL(/\/location\/market-street\/menu$/);
});

test('disabled location services show a message, and an approximate location is enough', async ({
  page,
  topPage,
  phone,
}) => {
  phone.answer('Geolocation', 'checkPermissions', () => {
    throw new Error('Location services are not enabled.');
  });
  await page.goto('/');
  await phone.send('App', 'appUrlOpen', { url: new URL('/order', page.url()).href });
  const search = topPage.getByRole('button', { name: 'Search Nearby' });
  await search.click();
  await expect(topPage.getByText('location services must be enabled')).toBeVisible();

  const roughly = { location: 'denied', coarseLocation: 'granted' };
  // Replaces the answer that throws. The next tap must check again instead of relying on the
  // earlier failure.
  phone.answer('Geolocation', 'checkPermissions', roughly);
  await search.click();
  await expect(topPage.getByRole('button', { name: /^Start an Order/ }).first()).toBeVisible();
});

test.describe('on an iPhone', () => {
  test.use({ phoneSystem: 'ios' });

  test('a failed search nearby can be repeated', async ({ page, topPage, phone }) => {
    // The failure must be in place before the first search. The returned function ends it, so keep
    // it for the second attempt.
    const recover = phone.failToFindPosition();
    await page.goto('/');
    await phone.send('App', 'appUrlOpen', { url: new URL('/order', page.url()).href });
    const search = topPage.getByRole('button', { name: 'Search Nearby' });
    await search.click();
    await expect(topPage.getByText('Location information is unavailable.')).toBeVisible();

    recover();
    await search.click();
    await expect(topPage.getByRole('button', { name: /^Start an Order/ }).first()).toBeVisible();
    // This is the call that failed. Its time limit is in milliseconds, so the search may take 20
    // seconds.
    const [first] = phone.calls('Geolocation', 'getCurrentPosition');
    expect(first?.options).toEqual({ timeout: 20_000 });
  });
});
