/*
 * Tests saved cards, addresses, locations and favorites through the HTTP API, from the seed data
 * to what an order adds. `setUpFor` creates a platform per test and returns two ways to call it:
 * `send` carries the user's access token and `call` doesn't. User `us-0001` starts with seeded
 * data, while `us-0002` has no entry in `savedTable`, so its lists start empty.
 */
import { describe, expect, it } from 'vitest';
import { bearerOf } from '../testing/bearer.ts';
import { setUpPlatform } from '../testing/set-up-platform.ts';

function setUpFor(userId: string) {
  const { platform, call, fillBasket } = setUpPlatform();
  const headers = bearerOf(platform, userId);
  const send = (method: 'GET' | 'POST' | 'DELETE', path: string, body?: object) =>
    call(method, path, body, headers);
  return { send, call, fillBasket };
}

const users = '/api/olo/users';

describe('saved data', () => {
  it.each(['recentorders', 'billingaccounts', 'userdeliveryaddresses', 'favelocations', 'faves'])(
    '%s belong to the user of the access token, whatever id the URL has',
    async (list) => {
      const { send, call } = setUpFor('us-0001');
      const plain = await send('GET', `${users}/${list}`);
      const named = await send('GET', `${users}/us-0002/${list}`);

      // Rules out a pass on two empty lists. `Object.values` takes the list by position because
      // its key can differ from the path, such as `orders` for `recentorders`.
      expect(Object.values(plain.body)[0]).not.toHaveLength(0);
      expect(named.body).toEqual(plain.body);
      expect((await call('GET', `${users}/us-0001/${list}`)).status).toBe(401);
    },
  );

  it('includes cards, also at checkout', async () => {
    const { send, fillBasket } = setUpFor('us-0001');
    const { id } = await fillBasket(7001, [1106]);

    const { body: list } = await send('GET', `${users}/billingaccounts`);
    const { body: ways } = await send('GET', `/api/olo/baskets/${id}/billingschemes`);

    const visa = { accountid: 'acc-1', cardtype: 'Visa', isdefault: true };
    // The seed says `+900 d`, so this month depends on the platform's start time and moves if that
    // changes.
    expect(list.billingaccounts[0]).toMatchObject({ ...visa, expiration: '2028-08' });
    const [cards, giftCards] = ways.billingschemes;
    expect(cards.accounts[0]).toMatchObject({ ...visa, expiration: '2028-08' });
    expect(giftCards.accounts).toMatchObject([{ cardsuffix: '4411', balance: { balance: 12.5 } }]);
  });

  it('includes favorites, which mark unavailable products', async () => {
    const { send, fillBasket } = setUpFor('us-0001');
    const { id } = await fillBasket(7001, [1404, 50911]);

    const kept = await send('POST', `${users}/faves`, { basketid: id, description: 'Oats' });
    // `toMatchObject` compares array lengths, so there must be exactly three favorites. One
    // disabled product out of two leaves `Parfait run` enabled.
    expect(kept.body.faves).toMatchObject([
      { name: 'Sunday usual', products: [{ disabled: false }, { disabled: false }] },
      { name: 'Parfait run', disabled: false, products: [{ disabled: false }, { disabled: true }] },
      { name: 'Oats' },
    ]);

    // Index 2 is the new favorite, added after the two seeded ones.
    const again = { faveid: kept.body.faves[2].id, ignoreunavailableproducts: false };
    const basket = await send('POST', '/api/olo/baskets/createfromfave', again);
    // The empty object matches any single choice, which shows that the choice survives the way
    // from bag to favorite and back.
    expect(basket.body.products).toMatchObject([{ name: 'Overnight Oats', choices: [{}] }]);
  });

  it('gets the card and the address of an order, without duplicates', async () => {
    const { send, fillBasket } = setUpFor('us-0002');
    const address = { streetaddress: '12 Tailor St', city: 'Quillhaven', zipcode: '60991' };
    const contact = {
      firstname: 'Sam',
      lastname: 'Okar',
      emailaddress: 'sam@example.com',
      contactnumber: '2175550188',
    };
    const orderToTheDoor = async () => {
      const { send: askBag } = await fillBasket(7001, [1106]);
      const { body: basket } = await askBag('PUT', '/dispatchaddress', address);
      const bag = `/api/olo/baskets/${basket.id}`;
      // Checkout runs with the user's token, and its answer carries the `accesstoken` that ties
      // the later `/submit` to this user.
      const { body: checkout } = await send('POST', `${bag}/checkout`, {});
      const account = { billingmethod: 'creditcard', expiryyear: 2029, expirymonth: 5 };
      // The card-entry frame doesn't send an access token.
      return askBag('POST', '/submit', {
        ...contact,
        accessToken: checkout.accesstoken,
        card: { number: '4111111111111111', cvv: '123' },
        billingaccounts: [{ ...account, amount: basket.total, saveonfile: true }],
      });
    };

    // The second order starts only after the first has finished, so it meets the card and address
    // already saved.
    expect([(await orderToTheDoor()).status, (await orderToTheDoor()).status]).toEqual([200, 200]);

    const { body: cards } = await send('GET', `${users}/billingaccounts`);
    const { body: doors } = await send('GET', `${users}/userdeliveryaddresses`);
    expect(cards.billingaccounts).toMatchObject([{ cardsuffix: '1111', expiration: '2029-05' }]);
    expect(doors.deliveryaddresses).toMatchObject([{ ...address, id: expect.any(Number) }]);
  });
});
