import { TestBed } from '@angular/core/testing';
import { firstValueFrom } from 'rxjs';
import { libraryEnvironment } from '../../core/config/environment';
import { Restaurant } from '../../core/restaurant/restaurant';
import { clock } from '../../core/time/clock';
import { User } from '../../core/user/user';
import { ApiHelper, CuvelRequestOptions } from '../api-helper';
import { setUpFakeApi, signInAs } from '../testing/set-up-api';
import { FakeServer } from '../testing/fake-server';
import { CacheHeaders } from './cache-headers';

describe('the cache', () => {
  let server: FakeServer;

  beforeEach(() => {
    server = setUpFakeApi();
    server.answer('GET /stores/', { restaurants: [{ id: 7001, extref: '101' }] });
    server.answer('GET /cards', ['Visa']);
    server.answer('GET /orders', ['Omelette']);
    server.answer('DELETE /cards/1', {});
    server.answer('POST /orders', {});
    clock.set(0);
  });

  afterEach(() => clock.reset());

  function send(
    call: string,
    headers: CacheHeaders = {},
    options: Partial<CuvelRequestOptions> = {},
  ): Promise<unknown> {
    const [verb = '', path] = call.split(' ');
    return firstValueFrom(
      TestBed.inject(ApiHelper).cuvelRequest({
        method: verb.toLowerCase() as 'get',
        url: libraryEnvironment.apiBaseUrl + path,
        headers,
        observe: 'response',
        ...options,
      }),
    );
  }

  const signIn = (userId: string) => signInAs(new User({ userId }));

  it('sends one request for parallel calls, and returns the same record to all', async () => {
    const headers: CacheHeaders = { 'ui-transformer': 'restaurants' };
    const answers = await Promise.all(
      Array.from({ length: 10 }, () => send('GET /stores/', headers)),
    );

    expect(server.count('GET /stores/')).toBe(1);
    expect(answers[0]).toEqual([expect.any(Restaurant)]);
    expect(new Set(answers).size).toBe(1);
  });

  it.each([
    { headers: {}, seconds: 2, requests: 1 },
    { headers: {}, seconds: 4, requests: 2 },
    { headers: { 'ui-cache-ttl': '300' }, seconds: 100, requests: 1 },
    { headers: { 'ui-cache-ttl': '300' }, seconds: 301, requests: 2 },
    { headers: { 'ui-cache-ttl': '300', 'ui-update-cache': '1' }, seconds: 1, requests: 2 },
  ])('sends $requests requests, $seconds s apart, for $headers', async (row) => {
    const first = await send('GET /cards', row.headers);
    clock.set(row.seconds * 1000);
    const second = await send('GET /cards', row.headers);

    expect(server.count('GET /cards')).toBe(row.requests);
    expect(first === second).toBe(row.requests === 1);
  });

  it('shares changes only if `share` is set', async () => {
    await Promise.all([send('POST /orders'), send('POST /orders')]);
    expect(server.count('POST /orders')).toBe(2);

    const share = { share: true };
    await Promise.all([send('POST /orders', {}, share), send('POST /orders', {}, share)]);
    expect(server.count('POST /orders')).toBe(3);
  });

  it('passes an error only to callers that are already waiting', async () => {
    server.answer('GET /cards', { message: 'Out of order.' }, 503);
    const failures = await Promise.allSettled([send('GET /cards'), send('GET /cards')]);
    expect(failures.map(({ status }) => status)).toEqual(['rejected', 'rejected']);
    expect(server.count('GET /cards')).toBe(1);

    server.answer('GET /cards', ['Visa']);
    await expect(send('GET /cards')).resolves.toEqual(['Visa']);
  });

  it.each([null, {}])('never keeps an empty response: %j', async (nothing) => {
    const kept: CacheHeaders = { 'ui-cache-ttl': '300' };
    server.answer('GET /cards', nothing);
    await expect(send('GET /cards', kept)).resolves.toEqual(nothing);

    server.answer('GET /cards', ['Visa']);
    await expect(send('GET /cards', kept)).resolves.toEqual(['Visa']);
  });

  describe('after a change', () => {
    const read: CacheHeaders = { 'ui-cache-ttl': '300', 'ui-cache-key': 'cards' };
    const change: CacheHeaders = { ...read, 'ui-update-cache': '1' };

    it('reads the list again at once', async () => {
      await send('GET /cards', read);
      await send('DELETE /cards/1', change);
      server.answer('GET /cards', []);

      await expect(send('GET /cards', read)).resolves.toEqual([]);
    });

    it('drops what was read while the change was pending', async () => {
      const deleted = send('DELETE /cards/1', change);
      await send('GET /cards', read);
      await deleted;
      server.answer('GET /cards', []);

      await expect(send('GET /cards', read)).resolves.toEqual([]);
    });

    it.each([
      { clear: '1', cards: 2, orders: 2 },
      { clear: '0', cards: 1, orders: 1 },
      { clear: 'recent, cards', cards: 2, orders: 1 },
      { clear: 'recent', cards: 1, orders: 1 },
    ])(
      'clearing "$clear" leads to $cards reads of the cards and $orders of the orders',
      async ({ clear, cards, orders }) => {
        const readOrders: CacheHeaders = { ...read, 'ui-cache-key': 'orders' };
        await Promise.all([send('GET /cards', read), send('GET /orders', readOrders)]);
        await send('POST /orders', { 'ui-cache-clear': clear });
        await Promise.all([send('GET /cards', read), send('GET /orders', readOrders)]);

        expect([server.count('GET /cards'), server.count('GET /orders')]).toEqual([cards, orders]);
      },
    );
  });

  describe('when another user signs in', () => {
    const read: CacheHeaders = { 'ui-cache-ttl': '300', 'ui-cache-key': 'cards' };

    it('never shows the cards of the last one', async () => {
      signIn('dana');
      await send('GET /cards', read);
      signIn('dana');
      await send('GET /cards', read);
      expect(server.count('GET /cards')).toBe(1);

      signInAs(undefined);
      signIn('kim');
      server.answer('GET /cards', ['Amex']);
      await expect(send('GET /cards', read)).resolves.toEqual(['Amex']);
    });

    it('drops a pending response', async () => {
      signIn('dana');
      const underWay = send('GET /cards', read);
      await vi.waitFor(() => expect(server.count('GET /cards')).toBe(1));
      signIn('kim');
      server.answer('GET /cards', ['Amex']);

      await expect(underWay).resolves.toEqual(['Visa']);
      await expect(send('GET /cards', read)).resolves.toEqual(['Amex']);
    });
  });
});
