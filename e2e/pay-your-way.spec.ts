import type { Locator, Page } from '@playwright/test';
import { expectAccessible } from './testing/accessibility.ts';
import type { PlayedPhone } from './testing/phone.ts';
import { addDish, dana, expect, fillInCard, test, topPageOf } from './testing/test.ts';

async function addBacon(page: Page): Promise<void> {
  await topPageOf(page).getByRole('link', { name: 'Sides', exact: true }).last().click();
  await addDish(page, 'Bacon');
}

async function fillInContact(checkout: Locator): Promise<void> {
  await checkout.getByLabel('First Name').fill('Eva');
  await checkout.getByLabel('Last Name').fill('Lee');
  await checkout.getByLabel('Email').fill('eva@example.com');
  await checkout.getByLabel('Phone').pressSequentially('2175550166');
}

test('gift cards pay first, and the saved card pays the rest', async ({
  page,
  topPage,
  signInAs,
}) => {
  await signInAs(dana);
  await page.goto('/location/market-street/menu');
  await page.getByRole('button', { name: 'Browse Menu' }).click();
  await addBacon(page);
  await page.getByRole('link', { name: 'My Bag' }).click();
  const more = topPage.getByRole('button', { name: 'Increase Quantity' });
  for (let pieces = 1; pieces < 5; pieces++) await more.click();
  await expect(topPage.getByRole('button', { name: 'Checkout - $27.05' })).toBeVisible();
  await topPage.getByRole('button', { name: /^Checkout/ }).click();

  const ways = topPage.getByRole('group', { name: 'Payment Methods' });
  await ways.getByText('Gift Card (ending in 4411)').click();
  await expect(ways.getByText('$14.55')).toBeVisible();
  await expectAccessible(page);

  await ways.getByRole('button', { name: 'Add New Gift Card' }).click();
  await ways.getByLabel('Gift Card Number').fill('6006490000000025');
  await ways.getByLabel('PIN').fill('123');
  await ways.getByRole('button', { name: 'Add Card' }).click();
  await expect(ways.getByText('Gift cards pay for the whole order.')).toBeVisible();
  await expect(ways.getByRole('radio', { name: /1234/ })).toBeDisabled();

  await ways.getByText('Gift Card (ending in 0025)').click();
  await expect(ways.getByRole('radio', { name: /1234/ })).toBeChecked();
  await topPage.getByRole('button', { name: 'Place Order' }).click();
  await expect(page).toHaveURL('/order/confirmation');
});

// Each restaurant uses another provider for card fields. In the last case, the first provider is
// unavailable.
for (const { fields, slug, time, broken } of [
  { fields: 'of the card vault, including an address', slug: 'old-mill' },
  { fields: 'of Olo Pay', slug: 'statehouse-road', time: '2026-03-10T23:30:00Z' },
  {
    fields: 'of the next provider if the first is unavailable',
    slug: 'market-street',
    broken: '**/outside/olo-checkout.js',
  },
]) {
  test(`a guest can pay with the card fields ${fields}`, async ({ page, topPage, platform }) => {
    if (time) platform.clock.set(Date.parse(time));
    if (broken) await page.route(broken, (route) => route.abort());
    await page.goto(`/location/${slug}/menu`);
    await addBacon(page);
    await page.getByRole('link', { name: 'My Bag' }).click();
    await topPage.getByRole('button', { name: /^Checkout/ }).click();

    await fillInContact(topPage);
    await fillInCard(topPage);
    // The frame fits into its row.
    const frame = await topPage.getByTitle('Credit card').boundingBox();
    expect(frame!.height).toBeLessThan(52);
    if (slug === 'old-mill') {
      await topPage.getByLabel('Street Address').fill('12 Tailor St');
      await topPage.getByLabel('City').fill('Quillhaven');
      await topPage.getByLabel('State').selectOption('Illinois');
    }
    await topPage.getByRole('button', { name: 'Place Order' }).click();
    await expect(page).toHaveURL('/order/confirmation');
    if (slug === 'market-street') await askForAccount(page);
  });
}

/**
 * Checks that the sign-up modal keeps its height when a field loses the focus, and scrolls to
 * errors.
 */
async function askForAccount(page: Page): Promise<void> {
  const sheet = page.locator('ion-modal.aside > .ion-page');
  await sheet.getByRole('textbox', { name: 'Email' }).fill('taken@example.com');
  const height = () => sheet.evaluate(({ clientHeight }) => clientHeight);
  const before = await height();
  await sheet.getByText('I have read').click();
  expect(await height()).toBe(before);
  await sheet.getByRole('button', { name: 'Continue' }).click();
  await expect(sheet.getByText('This email is in use')).toBeInViewport();
}

/** Opens a menu in the phone app through a link. */
async function openMenuByLink(page: Page, phone: PlayedPhone): Promise<void> {
  const { href: url } = new URL('/location/market-street/menu', page.url());
  await phone.send('App', 'appUrlOpen', { url });
  await expect(page).toHaveURL(/market-street\/menu$/);
}

async function openCheckoutInApp(page: Page, topPage: Locator, phone: PlayedPhone): Promise<void> {
  await page.goto('/');
  await openMenuByLink(page, phone);
  await addBacon(page);
  await page.getByRole('link', { name: 'My Bag' }).click();
  await topPage.getByRole('button', { name: /^Checkout/ }).click();
  await fillInContact(topPage);
}

const agreement = {
  paymentMethod: {
    id: 'pm-1',
    postalCode: '60991',
    cardType: 'Visa',
    last4: '1234',
    expMonth: 5,
    expYear: 2029,
  },
};

for (const { phoneSystem, wallet } of [
  { phoneSystem: 'ios', wallet: 'Apple Pay' },
  { phoneSystem: 'android', wallet: 'Google Pay' },
] as const) {
  test.describe('in the app', () => {
    test.use({ phoneSystem });

    test(`${wallet} pays only after the guest has agreed`, async ({
      page,
      topPage,
      phone,
      platform,
    }) => {
      const before = platform.orders.count;
      await phone.installWallet();
      await openCheckoutInApp(page, topPage, phone);
      const pay = async (answer: object) => {
        phone.answer('OloPaySDK', 'getDigitalWalletPaymentMethod', answer);
        await topPage.getByRole('button', { name: `Buy with ${wallet}` }).click();
      };

      await pay({});
      const sheets = () => phone.calls('OloPaySDK', 'getDigitalWalletPaymentMethod');
      await expect.poll(sheets).toMatchObject([{ options: { amount: 5.81 } }]);
      expect(platform.orders.count).toBe(before);

      // Some wallets close without a response.
      await pay(() => new Promise(() => undefined));
      await expect.poll(sheets).toHaveLength(2);
      await page.waitForTimeout(2000);

      await pay(agreement);
      await expect(page).toHaveURL('/order/confirmation');
      expect(platform.orders.count).toBe(before + 1);
    });
  });
}

test.describe('in an app without a wallet', () => {
  test.use({ phoneSystem: 'ios' });

  test('checkout offers only cards', async ({ page, topPage, phone }) => {
    await openCheckoutInApp(page, topPage, phone);
    await expect(topPage.getByTitle('Credit card')).toBeVisible();
    await expect(topPage.getByRole('button', { name: /^Buy with/ })).toHaveCount(0);
  });
});

test('leaving checkout while a wallet is open cancels the payment', async ({
  page,
  topPage,
  phone,
  platform,
}) => {
  const before = platform.orders.count;
  await phone.installWallet();
  await openCheckoutInApp(page, topPage, phone);
  let agree!: (answer: object) => void;
  const agreed = new Promise<object>((resolve) => (agree = resolve));
  phone.answer('OloPaySDK', 'getDigitalWalletPaymentMethod', () => agreed);
  await topPage.getByRole('button', { name: 'Buy with Google Pay' }).click();
  await expect
    .poll(() => phone.calls('OloPaySDK', 'getDigitalWalletPaymentMethod'))
    .toHaveLength(1);

  await openMenuByLink(page, phone);
  agree(agreement);

  await expect(page.locator('ion-modal')).toContainText('nothing was charged');
  expect(platform.orders.count).toBe(before);
});
