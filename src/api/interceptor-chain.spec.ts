import { HttpClient } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import { Action } from '@ngrx/store';
import { firstValueFrom } from 'rxjs';
import { Basket } from '../core/basket/basket';
import { libraryEnvironment } from '../core/config/environment';
import { NativeDevice } from '../core/device/native-device';
import { SignalsService } from '../core/signals/signals.service';
import { setBasket } from '../core/state/app-state/app-state.actions';
import { StoreHandle } from '../core/state/root-state';
import { clock } from '../core/time/clock';
import { CuvelSSOProvider } from '../core/user/cuvel-sso-provider';
import { User } from '../core/user/user';
import { prefetchResponse } from './prefetched-responses';
import { setUpFakeApi, signInAs } from './testing/set-up-api';

const api = libraryEnvironment.apiBaseUrl;
const uuid = /^[0-9a-f]{8}(-[0-9a-f]{4}){3}-[0-9a-f]{12}$/;

const dispatch = (action: Action) => TestBed.inject(StoreHandle).dispatch(action);
const get = (url: string) => firstValueFrom(TestBed.inject(HttpClient).get(url));

describe('the headers of a request', () => {
  it('contain the same client, device and session each time', async () => {
    const server = setUpFakeApi();
    server.answer('GET /stores/', {});
    await get(`${api}/stores/`);
    await get(`${api}/stores/`);

    const [first, second] = server.requests.map(({ headers }) => headers);
    expect(first).toMatchObject({
      clientid: libraryEnvironment.apiClientId,
      'Content-Type': 'application/json',
      'cuvel-platform': 'web',
      'x-cvapi-trace-id': expect.stringMatching(uuid),
      'x-cvapi-session-id': expect.stringMatching(uuid),
    });
    expect(second).toEqual(first);
    expect(first?.['x-cvapi-trace-id']).not.toBe(first?.['x-cvapi-session-id']);
  });

  it('contain only the kind of app for other hosts', async () => {
    document.cookie = '_pxhd=1';
    const server = setUpFakeApi({ pxEnabled: true });
    server.answer('GET https://maps.example/tiles', {});
    await get('https://maps.example/tiles');

    expect(server.requests[0]?.headers).toEqual({ 'cuvel-platform': 'web' });
  });

  it('are also sent with a request that outlives its page', async () => {
    const fetched = vi.spyOn(window, 'fetch').mockResolvedValue(new Response());
    setUpFakeApi();
    const url = `${api}/olo/grouporders/1`;
    const options = { keepalive: true };
    await firstValueFrom(TestBed.inject(HttpClient).put(url, { islocked: false }, options));

    expect(fetched).toHaveBeenCalledWith(
      url,
      expect.objectContaining({ method: 'PUT', body: '{"islocked":false}', keepalive: true }),
    );
    const headers = new Headers(fetched.mock.lastCall?.[1]?.headers);
    expect(headers.get('clientid')).toBe(libraryEnvironment.apiClientId);
    fetched.mockRestore();
  });

  it("contain the cookies of the bot protection if it's on", async () => {
    document.cookie = '_pxhd=1';
    document.cookie = 'other=2';
    document.cookie = '_px3=3';
    const server = setUpFakeApi({ pxEnabled: true });
    server.answer('GET /stores/', {});
    await get(`${api}/stores/`);

    expect(server.requests[0]?.headers['perimeterX']).toBe('_pxhd=1, _px3=3');
  });

  const phone = {
    isNative: true,
    platformName: 'ios',
    getId: async () => '0F5A2A6E-93C1-4D5E-8E55-2B1E6D1A7C40',
    getAppInfo: async () => ({ version: '5.1.0' }),
  };

  it("contain the phone's id and the app's version on a phone", async () => {
    const server = setUpFakeApi({ isMobileApp: true });
    TestBed.overrideProvider(NativeDevice, { useValue: phone });
    server.answer('GET /stores/', {});
    await get(`${api}/stores/`);

    expect(server.requests[0]?.headers).toMatchObject({
      'cuvel-platform': 'ios',
      'X-Device-Id': '0F5A2A6E-93C1-4D5E-8E55-2B1E6D1A7C40',
      'x-app-version': '5.1.0',
      'x-cvapi-trace-id': expect.stringMatching(/^\w{8}(-\w{4}){4}-\w{8}$/),
    });
  });

  it('contain the token of a user who logs out right after the request, also on a phone', async () => {
    const server = setUpFakeApi({ isMobileApp: true });
    TestBed.overrideProvider(NativeDevice, { useValue: phone });
    server.answer('GET /stores/', {});
    const expiresAt = clock.now() + 3_600_000;
    signInAs(new User({ userId: 'us-1', authToken: { token: 'at-1', expiresAt } }));

    const response = get(`${api}/stores/`);
    signInAs();
    await response;

    expect(server.requests[0]?.headers).toMatchObject({ Authorization: 'Bearer at-1' });
  });
});

describe('special requests', () => {
  it('log out only after the guest has asked for it', async () => {
    const server = setUpFakeApi();
    server.answer('DELETE /profiles/logout', { done: true });
    const trace = vi.spyOn(console, 'trace').mockReturnValue();
    const idp = TestBed.inject(CuvelSSOProvider);

    await expect(idp.logout()).resolves.toEqual({
      message: 'Logout api request blocked by Olo interceptor',
    });
    expect(server.requests).toEqual([]);
    expect(trace).toHaveBeenCalledOnce();

    TestBed.inject(SignalsService).setAllowLogout(true);
    await expect(idp.logout()).resolves.toEqual({ done: true });
  });

  it.each([
    { disablePciProxyEndpoints: true, call: 'GET /olo/baskets/b1/submit' },
    { disablePciProxyEndpoints: false, call: 'GET /pci/submit/b1' },
  ])('send cards to $call', async ({ call, ...settings }) => {
    const server = setUpFakeApi(settings);
    server.answer(call, {});
    await get(`${api}/pci/submit/b1`);

    expect(server.count(call)).toBe(1);
  });

  it('include the basket when signing in with a code', async () => {
    const server = setUpFakeApi();
    server.answer('GET /cognito/authorization', { authToken: { token: 'at-1' } });
    dispatch(setBasket(new Basket({ id: 'b1' })));
    const page = 'https://order.example/oauth/callback?from=home&x=1';
    await TestBed.inject(CuvelSSOProvider).authWithAccessCode('a+b', page);

    expect(server.requests[0]?.query).toEqual({ code: 'a+b', redirect_uri: page, basketId: 'b1' });
  });
});

describe('a prefetched response', () => {
  const url = `${api}/content/season`;
  const early = { content: ['early'] };
  const late = { content: ['late'] };

  it.each([
    { answer: 'is used', response: async () => Response.json(early), first: early },
    {
      answer: 'is requested again after a rejection',
      response: async () => Response.json({}, { status: 403 }),
      first: late,
    },
    {
      answer: 'is requested again after a lost connection',
      response: () => Promise.reject(new TypeError('Failed to fetch')),
      first: late,
    },
  ])('$answer, once', async ({ response, first }) => {
    vi.spyOn(window, 'fetch').mockImplementation(response);
    setUpFakeApi().answer('GET /content/season', late);
    void prefetchResponse(url, {});

    expect(await get(url)).toEqual(first);
    expect(await get(url)).toEqual(late);
  });

  it("isn't used for a signed-in user", async () => {
    vi.spyOn(window, 'fetch').mockImplementation(async () => Response.json(early));
    setUpFakeApi().answer('GET /content/season', late);
    void prefetchResponse(url, {});
    signInAs(
      new User({
        userguid: 'dana',
        authToken: { token: 'secret', expiresAt: clock.now() + 3_600_000 },
      }),
    );

    expect(await get(url)).toEqual(late);
  });
});
