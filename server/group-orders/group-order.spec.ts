import { describe, expect, it } from 'vitest';
import { bearerOf } from '../testing/bearer.ts';
import { setUpPlatform } from '../testing/set-up-platform.ts';

function setUpWith(userId: string) {
  const { platform, call } = setUpPlatform();
  return { call, bearer: bearerOf(platform, userId) };
}

describe('a group order', () => {
  it('lets guests add to the host’s basket until the host checks out', async () => {
    const { call, bearer } = setUpWith('us-0001');
    const { body: open } = await call('GET', '/api/olo/grouporders/go-open');
    expect(open).toMatchObject({
      hostfullname: 'Dana Reyes',
      participants: [{ id: 'host', email: 'dana@example.com' }, { id: 'p-1' }],
    });
    const basket = `/api/olo/baskets/${open.basket.id}`;
    const lines = `${basket}/products/batch`;
    const coffee = { products: [{ productid: 70011821, quantity: 1, recipient: 'Eva' }] };
    expect((await call('POST', lines, coffee)).body.basket.products).toHaveLength(3);

    const locked = await call('PUT', '/api/olo/grouporders/go-open', { islocked: true }, bearer);

    expect(locked.body).toMatchObject({ participants: { length: 3 } });
    const rejection = { status: 400, body: { message: 'The host is checking out.' } };
    expect(await call('POST', lines, coffee)).toMatchObject(rejection);
    expect(await call('PUT', `${basket}/tip`, { amount: 90 })).toMatchObject(rejection);
    expect(await call('DELETE', `${basket}/coupon`)).toMatchObject(rejection);
    expect(await call('POST', `${basket}/transfer`, { vendorid: 7002 })).toMatchObject(rejection);
    expect((await call('POST', lines, coffee, bearer)).status).toBe(200);
  });

  it('stays confirmed after it was ordered, even if the host unlocks it', async () => {
    const { call, bearer } = setUpWith('us-0001');
    const answer = await call('PUT', '/api/olo/grouporders/go-done', { islocked: false }, bearer);
    expect(answer.status).toBe(200);

    const { body: placed } = await call('GET', '/api/olo/grouporders/go-done');
    expect(placed.status).toBe('confirmed');
    const basket = await call('GET', `/api/olo/baskets/${placed.basket.id}`);
    expect(basket.body).toMatchObject({ num: 209, message: 'This group order has been placed.' });
  });

  it('can only be locked by its host, and a basket has one at most', async () => {
    const { call, bearer } = setUpWith('us-0002');
    const lock = { islocked: true };
    expect((await call('PUT', '/api/olo/grouporders/go-open', lock, bearer)).status).toBe(403);
    expect((await call('PUT', '/api/olo/grouporders/go-open', lock)).status).toBe(401);

    const { body: basket } = await call('POST', '/api/olo/baskets/create', { vendorid: 7001 });
    const wanted = { restaurantid: 7001, deadline: '20260310 21:57', basketid: basket.id };
    const atNoTime = { ...wanted, deadline: '20261340 21:57' };
    expect((await call('PUT', '/api/olo/grouporders', atNoTime, bearer)).status).toBe(400);
    const first = await call('PUT', '/api/olo/grouporders', wanted, bearer);
    const second = await call('PUT', '/api/olo/grouporders', wanted, bearer);
    expect(first.body).toMatchObject({
      deadline: '20260310 21:57',
      participants: [{ id: 'host', email: 'sam@example.com' }],
    });
    expect(second.body.id).toBe(first.body.id);
  });

  it('can be created by the owner of the bag, not by another user who signs in with its id', async () => {
    const { platform, call } = setUpPlatform();
    const { body: begun } = await call('POST', '/api/olo/baskets/create', { vendorid: 7001 });
    const signIn = (email: string, password: string) =>
      call('POST', '/api/profiles/login', { email, password, basketId: begun.id });
    await signIn('dana@example.com', 'Brunch-4-two!');
    platform.users.setPassword(platform.users.get('us-0002')!, 'Sam-likes-2-eat');
    expect((await signIn('sam@example.com', 'Sam-likes-2-eat')).status).toBe(200);

    const open = (userId: string) => {
      const wanted = { restaurantid: 7001, deadline: '20260310 21:57', basketid: begun.id };
      return call('PUT', '/api/olo/grouporders', wanted, bearerOf(platform, userId));
    };
    expect((await open('us-0002')).status).toBe(403);
    expect((await open('us-0001')).status).toBe(200);
  });
});
