/*
 * Tests submission through HTTP requests, from a filled basket to the order or the error message.
 * `setUpCheckout` creates a platform with one basket and returns `pay`, which reads the basket's
 * current total, gets a checkout token and submits both with the given ways to pay. Tests change
 * one detail at a time, either in the ways or in the extra fields, and then look at the answer,
 * the basket or a gift card's balance.
 */
import { describe, expect, it } from 'vitest';
import { bearerOf } from '../testing/bearer.ts';
import { setUpPlatform } from '../testing/set-up-platform.ts';

const contact = {
  firstname: 'Eva',
  lastname: 'Lee',
  emailaddress: 'eva@example.com',
  contactnumber: '(217) 555-0166',
};

/** A card as the card-entry frame sends it, with its number next to the accounts. */
const card = (number: string, more: object = {}) => ({
  card: { number, cvv: '123' },
  account: { billingmethod: 'creditcard', expiryyear: '2029', expirymonth: '5', ...more },
});
/**
 * The default PIN fits the cards in the gift card table, so a test passes another one only to have
 * it refused.
 */
const giftCard = (number: string, pin = '123') => ({
  account: {
    billingmethod: 'storedvalue',
    billingfields: [
      { name: 'number', value: number },
      { name: 'pin', value: pin },
    ],
  },
});
/**
 * The ending 1234 has no entry among the test card errors, so this card is accepted while it
 * hasn't expired.
 */
const visa = card('4111111111111234');
const cash = { account: { billingmethod: 'cash' } };

type Way = { account: object; card?: object };

async function setUpCheckout(restaurantId = 7001, product = 1106) {
  const platform = setUpPlatform();
  const { id, send } = await platform.fillBasket(restaurantId, [product]);

  /** Pays the full amount with one method, unless `split` has the amount of each. */
  const pay = async (
    ways: Way[],
    { split, ...more }: { split?: number[]; authtoken?: string } & object = {},
  ) => {
    // Reads the total for each payment, because a test may have changed the basket since the
    // setup. An outdated total would fail with "do not add up".
    const { body: basket } = await send('GET');
    const { body: checkout } = await send('POST', '/checkout', { authtoken: null });
    // The order of the spreads matters: `more` comes last, so that a test can replace the contact
    // details or the checkout token.
    return send('POST', '/submit', {
      ...contact,
      accessToken: checkout.accesstoken,
      ...ways.find((way) => way.card),
      billingaccounts: ways.map(({ account }, index) => ({
        ...account,
        amount: split?.[index] ?? basket.total,
      })),
      ...more,
    });
  };
  return { ...platform, id, send, pay };
}

describe('submitting a basket', () => {
  it.each<{ what: string; ways: Way[]; more?: object; says: string }>([
    { what: 'a declined card', ways: [card('4000000000000002')], says: 'declined' },
    { what: 'an expired card', ways: [card('4000000000000003')], says: 'expired' },
    {
      what: 'a card that expired last month',
      ways: [card('4111111111111234', { expiryyear: '2026', expirymonth: '2' })],
      says: 'expired',
    },
    { what: 'a wrong CVV', ways: [card('4000000000000004')], says: 'CVV' },
    { what: 'a wrong zip code', ways: [card('4000000000000005')], says: 'zip' },
    { what: 'an incomplete card number', ways: [card('41111')], says: 'card number' },
    {
      what: 'an unknown saved card',
      ways: [{ account: { billingmethod: 'billingaccount', billingaccountid: 'acc-1' } }],
      says: 'not saved',
    },
    { what: 'an unknown gift card', ways: [giftCard('6006491111111111')], says: 'gift card' },
    { what: 'a wrong PIN', ways: [giftCard('6006490000000500', '999')], says: 'gift card' },
    { what: 'an empty gift card', ways: [giftCard('6006490000000000')], says: 'gift card' },
    { what: 'too low an amount', ways: [visa], more: { split: [1] }, says: 'do not add up' },
    { what: 'no payment', ways: [], says: 'do not add up' },
    {
      what: 'the checkout token of another basket',
      ways: [visa],
      more: { accessToken: 'cot-1' },
      says: 'too long',
    },
    { what: 'no name', ways: [visa], more: { firstname: ' ' }, says: 'name' },
    {
      what: 'an incomplete phone number',
      ways: [visa],
      more: { contactnumber: '555-0166' },
      says: 'phone',
    },
  ])('with $what is rejected and keeps the basket', async ({ ways, more, says }) => {
    const { pay, send } = await setUpCheckout();

    const answer = await pay(ways, more);

    expect(answer).toMatchObject({ status: 400, body: { message: expect.stringContaining(says) } });
    // A submitted basket can't be read any more, so status 200 shows that no order was placed.
    expect((await send('GET')).status).toBe(200);
  });

  it('with an access token in the body works for older app builds', async () => {
    const { platform, pay, call } = await setUpCheckout();
    // Takes the bare token out of the header, because older apps send it in the body or the URL.
    const [, authtoken] = bearerOf(platform, 'us-0001').authorization.split(' ');

    const { body: order } = await pay([cash], { authtoken });
    const { body: recent } = await call('GET', `/api/users/${authtoken}/recentorders`);
    expect(recent.orders[0].id).toBe(order.id);

    const { body: basket } = await call('POST', '/api/baskets/create', {
      vendorid: 7001,
      authtoken,
    });
    // The path starts with `/api/baskets/`, so the route uses the basket's owner instead of a
    // signed-in user. Without that, the list of accounts would be empty.
    const { body: ways } = await call('GET', `/api/baskets/${basket.id}/billingschemes`);
    expect(ways.billingschemes[0].accounts).not.toHaveLength(0);
    // The basket is already submitted, but a bad token must still be refused instead of returning
    // the existing order.
    expect((await pay([cash], { authtoken: 'at~x' })).status).toBe(401);
  });

  it.each([
    { restaurant: 7002, ways: [cash], says: 'no payment in store' },
    {
      restaurant: 7002,
      ways: [giftCard('6006490000000025'), visa],
      split: [1],
      says: 'one payment',
    },
    { restaurant: 7001, product: 2201, ways: [cash], says: 'up to $100.00' },
  ])(
    'checks the payment rules of restaurant $restaurant: $says',
    async ({ restaurant, product, ways, split, says }) => {
      const { pay, send } = await setUpCheckout(restaurant, product);
      const { body: basket } = await send('GET');

      // The `split` of a row only says that the payment is split. The amounts are 1 and the rest
      // of the total, rounded because the subtraction can leave a tiny error that isn't a whole
      // cent.
      const answer = await pay(
        ways,
        split && { split: [1, Math.round((basket.total - 1) * 100) / 100] },
      );

      expect(answer.body.message).toContain(says);
    },
  );

  it('allows paying in store up to a subtotal of $100, without tax and fees', async () => {
    const { platform, pay } = await setUpCheckout(7001, 2201);
    // Puts the subtotal exactly on the limit, which is still allowed. At its usual price, the same
    // product is rejected in the test above.
    platform.menus.change(2201, { cost: 100 });

    expect(await pay([cash])).toMatchObject({ status: 200 });
  });

  it('twice charges only once', async () => {
    const { pay, send, platform } = await setUpCheckout();
    const { body: basket } = await send('GET');
    const ways = [giftCard('6006490000000025'), visa];
    const split = [5, Math.round((basket.total - 5) * 100) / 100];

    const first = await pay(ways, { split });
    // The empty body shows that a repeated request returns the existing order before it looks at
    // contact details or payments.
    const second = await send('POST', '/submit', {});

    expect(first).toMatchObject({
      status: 200,
      body: { status: 'In Progress', total: basket.total },
    });
    expect(second.body.id).toBe(first.body.id);
    // The card starts with 25 and pays 5. A second charge would leave 15.
    expect(platform.payments.giftCards.find('6006490000000025')?.balance).toBe(20);
    expect(await send('GET')).toMatchObject({ status: 400, body: { num: 209 } });
  });

  it('with one gift card twice does not exceed its balance', async () => {
    const { pay } = await setUpCheckout(7001, 2201);
    const ways = [giftCard('6006490000000025'), giftCard('6006490000000025'), visa];
    // The three amounts make 129.02, which has to be the basket's total, or the sum would be
    // rejected first. Each 20 fits the balance of 25, but 40 doesn't.
    const answer = await pay(ways, { split: [20, 20, 89.02] });
    expect(answer.body.message).toContain('gift card');
  });

  it('for curbside requires the vehicle, but no other details', async () => {
    const { pay, send } = await setUpCheckout();
    await send('PUT', '/deliverymode', { deliverymode: 'curbside' });
    await send('PUT', '/customfields', { id: 1, value: 'Kestrel' });
    // The first field is filled by now, so the message names the next required one that is empty.
    expect((await pay([visa])).body.message).toContain('Vehicle Color');

    await send('PUT', '/customfields', { id: 2, value: 'Green' });

    expect((await pay([visa])).status).toBe(200);
  });
});
