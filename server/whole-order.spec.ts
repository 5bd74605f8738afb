import { afterAll, beforeAll, expect, it } from 'vitest';
import { buildServer } from './app.ts';
import { Platform } from './platform/platform.ts';

const platform = new Platform({ now: Date.parse('2026-03-10T14:00:00Z') });
const server = buildServer(platform);
let origin = '';

beforeAll(async () => {
  origin = await server.listen({ port: 0, host: 'localhost' });
});
afterAll(() => server.close());

/** Sends a real HTTP request, as the app does. */
async function call(
  method: string,
  path: string,
  body?: object,
  headers: Record<string, string> = {},
) {
  const answer = await fetch(origin + path, {
    method,
    headers: { 'content-type': 'application/json', ...headers },
    ...(body && { body: JSON.stringify(body) }),
  });
  return { status: answer.status, body: await answer.json() };
}

it('a guest can sign in, fill a bag, pay and reorder', async () => {
  const near = await call('GET', '/api/stores/near?lat=40.4&long=-87.6&radius=30');
  const [restaurant] = near.body.restaurants;
  const { body: menu } = await call('GET', `/api/olo/restaurants/${restaurant.id}/menu`);
  const dish = menu.categories
    .flatMap((category: { products: object[] }) => category.products)
    .find((product: { name: string }) => product.name === 'Two Egg Breakfast');
  const { body: choices } = await call('GET', `/api/olo/products/${dish.id}/modifiers`);
  const usual = choices.optiongroups.map(({ options }: { options: { isdefault: boolean }[] }) =>
    options.find(({ isdefault }) => isdefault),
  );

  const { body: empty } = await call('POST', '/api/olo/baskets/create', {
    vendorid: restaurant.id,
  });
  const bag = `/api/olo/baskets/${empty.id}`;
  await call('POST', `${bag}/products/batch`, {
    products: [
      {
        productid: dish.id,
        quantity: 2,
        choices: usual.map(({ id }: { id: number }) => ({ choiceid: id, quantity: 1 })),
      },
    ],
  });

  const login = { phone: '2175550143', basketId: empty.id };
  const asked = await call('POST', '/api/profiles/login', login);
  const { body: codes } = await call('GET', '/dev/codes');
  const { body: dana } = await call('POST', '/api/profiles/login', login, {
    'mfa-verification-key': codes.at(-1).code,
    'x-challenge-token': asked.body.requestId,
  });
  const signedIn = { authorization: `Bearer ${dana.authToken.token}` };

  const wanted = { year: 2026, month: 3, day: 10, hour: 9, minute: 45, ismanualfire: false };
  await call('PUT', `${bag}/timewanted`, wanted, signedIn);
  await call('PUT', `${bag}/coupon`, { couponcode: 'BRUNCH5' }, signedIn);
  await call('PUT', `${bag}/tip`, { amount: 3 }, signedIn);
  const { body: basket } = await call('POST', `${bag}/validate`, {}, signedIn);
  expect(basket).toMatchObject({
    ...{ subtotal: 21.9, discount: 5, salestax: 1.35, tip: 3, total: 21.75 },
    readytime: '20260310 09:45',
  });

  const { body: ways } = await call('GET', `${bag}/billingschemes`, undefined, signedIn);
  const card = ways.billingschemes.find(({ type }: { type: string }) => type === 'creditcard');
  const payment = {
    ...{ firstname: 'Dana', lastname: 'Reyes', emailaddress: 'dana@example.com' },
    ...{ contactnumber: '(217) 555-0143', usertype: 'user' },
    billingaccounts: [
      {
        billingmethod: 'billingaccount',
        billingaccountid: card.accounts[0].accountid,
        billingschemeid: card.id,
        amount: basket.total,
        tipportion: basket.tip,
      },
    ],
  };
  const placed = await call('POST', `${bag}/submit/multiplepayments`, payment, signedIn);
  const tappedTwice = await call('POST', `${bag}/submit/multiplepayments`, payment, signedIn);
  expect(placed.body).toMatchObject({ status: 'Scheduled', total: 21.75 });
  expect(tappedTwice.body.id).toBe(placed.body.id);
  expect((await call('GET', bag)).body.num).toBe(209);

  await call('POST', '/dev/clock', { advanceMinutes: 50 });
  const { body: recent } = await call('GET', '/api/olo/users/recentorders', undefined, signedIn);
  expect(recent.orders[0]).toMatchObject({ id: placed.body.id, status: 'Completed' });

  const again = { id: placed.body.id, ignoreunavailableproducts: false };
  const { body: next } = await call('POST', '/api/olo/baskets/createfromorder', again, signedIn);
  expect(next).toMatchObject({
    ...{ subtotal: 21.9, timemode: 'asap' },
    products: [{ name: 'Two Egg Breakfast', quantity: 2 }],
  });
});
