import { HttpClient, HttpHeaders, HttpRequest, HttpResponse } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import { firstValueFrom } from 'rxjs';
import { SignalsService } from '../../core/signals/signals.service';
import { StoreHandle } from '../../core/state/root-state';
import { translate } from '../../core/texts/translate';
import { clock } from '../../core/time/clock';
import { CuvelSSOProvider } from '../../core/user/cuvel-sso-provider';
import { User } from '../../core/user/user';
import { ApiHelper } from '../api-helper';
import { LocalPlatform, signInDana, startLocalPlatform } from '../testing/local-platform';
import { setUpApi, signInAs } from '../testing/set-up-api';
import { LocalSignOut } from './local-sign-out';
import { syncClock } from './platform-time';

const minutes = 60_000;

describe('a signed-in user at the local platform', () => {
  let platform: LocalPlatform;
  let signOut: ReturnType<typeof vi.fn>;

  beforeAll(async () => (platform = await startLocalPlatform()));
  afterAll(() => platform.close());

  beforeEach(async () => {
    platform.reset();
    clock.reset();
    signOut = vi.fn(() => signInAs(undefined));
    setUpApi({ apiBaseUrl: platform.apiBaseUrl }, [
      { provide: LocalSignOut, useValue: { signOut } },
    ]);
    await signInDana();
  });

  const ask = (path: string) =>
    firstValueFrom(
      TestBed.inject(ApiHelper).cuvelRequest<object>({
        method: 'get',
        url: platform.apiBaseUrl + path,
      }),
    );

  /** Moves the clocks of the app and the server to half a minute before the token expires. */
  function waitForTheEnd(): void {
    clock.set(clock.now() + 59.5 * minutes);
    platform.clock.set(clock.now());
  }

  const renewals = () =>
    platform.journal.requests.filter(({ url }) => url === '/api/profiles/refresh').length;

  it('can read their own data', async () => {
    await expect(ask('/olo/users/null/billingaccounts')).resolves.toHaveProperty('billingaccounts');
    expect(renewals()).toBe(0);
  });

  it('gets one new token for all requests before the old one expires', async () => {
    waitForTheEnd();
    await Promise.all(
      ['billingaccounts', 'favelocations', 'faves'].map((list) => ask(`/olo/users/null/${list}`)),
    );
    expect(renewals()).toBe(1);

    waitForTheEnd();
    await ask('/olo/users/null/recentorders');
    expect(renewals()).toBe(2);
    expect(signOut).not.toHaveBeenCalled();
  });

  it.each([
    { failure: '401', status: 401, signedOut: true },
    { failure: '400', status: 400, signedOut: true },
    { failure: '403', status: 403, signedOut: true },
    {
      failure: 'a bot challenge',
      status: 403,
      headers: { 'cf-mitigated': 'challenge' },
      signedOut: false,
    },
    { failure: '503', status: 503, signedOut: false },
  ])(
    'is signed out: $signedOut, when refreshing the token fails with $failure',
    async ({ status, headers, signedOut }) => {
      waitForTheEnd();
      platform.faults.add({ path: '/api/profiles/refresh', status, headers });
      // Restaurants can be read without a sign-in.
      await expect(ask('/stores/')).resolves.toHaveProperty('restaurants');
      expect(signOut).toHaveBeenCalledTimes(signedOut ? 1 : 0);
    },
  );

  it.each([
    { method: 'get', path: '/olo/users/null/billingaccounts', sent: 1 },
    { method: 'post', path: '/olo/baskets/create', sent: 0 },
  ])('gets the error of the refresh for $method $path', async ({ method, path, sent }) => {
    waitForTheEnd();
    platform.faults.add({ path: '/api/profiles/refresh', status: 500 });
    const url = platform.apiBaseUrl + path;

    const response = TestBed.inject(HttpClient).request(method, url, { body: { vendorid: 7001 } });

    await expect(firstValueFrom(response)).rejects.toMatchObject({ status: 500 });
    const { requests } = platform.journal;
    expect(requests.filter(({ url }) => /billingaccounts|create/.test(url))).toHaveLength(sent);
    expect(signOut).not.toHaveBeenCalled();
  });

  it.each([
    { device: 'a day behind', ahead: -24 * 60 },
    { device: 'a day ahead', ahead: 24 * 60 },
  ])('stays signed in if the device’s clock is $device', async ({ ahead }) => {
    clock.set(clock.now() + ahead * minutes);
    await ask('/olo/users/null/billingaccounts');
    await ask('/olo/users/null/faves');
    expect(renewals()).toBeLessThan(2);

    clock.set(clock.now() + 61 * minutes);
    platform.clock.set(platform.clock.now() + 61 * minutes);
    await ask('/olo/users/null/favelocations');
    expect(signOut).not.toHaveBeenCalled();
  });

  it('sets the clock only from new responses', () => {
    const hour = 60 * minutes;
    const now = clock.now() + 5 * hour;
    const hear = (time: number, age = '0') => {
      const headers = new HttpHeaders({ Date: new Date(time).toUTCString(), Age: age });
      syncClock(new HttpResponse({ headers }), new HttpRequest('GET', '/stores/'));
      return (clock.now() - now) / hour;
    };
    clock.set(now - 3 * hour);

    expect(hear(now - hour, '3600')).toBeCloseTo(-3);
    expect(hear(now)).toBeCloseTo(0);
    // This response comes from the browser's cache.
    clock.set(now + 2 * hour);
    expect(hear(now)).toBeCloseTo(2);
    expect(hear(now + hour)).toBeCloseTo(1);
  });

  it('keeps the corrected clock for the next visit', async () => {
    const day = 24 * 60 * minutes;
    platform.clock.set(platform.clock.now() + day);
    await firstValueFrom(
      TestBed.inject(ApiHelper).cuvelRequest({
        method: 'post',
        url: `${platform.apiBaseUrl}/olo/baskets/create`,
        body: { vendorid: 7001 },
      }),
    );
    clock.reset();
    clock.begin();
    expect(Math.abs(clock.now() - platform.clock.now())).toBeLessThan(minutes);
  });

  it("does not retry a pending request with the next user's token", async () => {
    const dana = TestBed.inject(StoreHandle).getValue().appState.authentication!;
    platform.faults.add({ path: '/api/olo/users/*', status: 401, delayMs: 50 });
    const cards = ask('/olo/users/null/billingaccounts');
    signInAs(new User({ ...dana, userId: 'kim', userguid: 'kim' }));

    await expect(cards).rejects.toMatchObject({ status: 401 });
    const { requests } = platform.journal;
    expect(requests.filter(({ url }) => url.endsWith('/billingaccounts'))).toHaveLength(1);
    expect(signOut).not.toHaveBeenCalled();
  });

  it('stays signed out after signing out while the token is refreshed', async () => {
    waitForTheEnd();
    const restaurants = ask('/stores/');
    signInAs(undefined);

    await expect(restaurants).resolves.toHaveProperty('restaurants');
    expect(TestBed.inject(StoreHandle).getValue().appState.authentication).toBeUndefined();
  });

  it.each([
    { token: 'a good token', wait: () => undefined },
    { token: 'a token that expires soon', wait: waitForTheEnd },
  ])('has no valid token after logging out with $token', async ({ wait }) => {
    const { authenticationOauth } = TestBed.inject(StoreHandle).getValue().appState;
    const refreshToken = authenticationOauth!.getRefreshToken();
    wait();
    TestBed.inject(SignalsService).setAllowLogout(true);
    const left = TestBed.inject(CuvelSSOProvider).logout();
    signInAs(undefined);
    await left;

    const headers = { Authorization: `Bearer ${refreshToken}` };
    const renewal = await fetch(`${platform.apiBaseUrl}/profiles/refresh`, {
      method: 'POST',
      headers,
    });
    expect(renewal.status).toBe(401);
  });

  it.each([
    { times: 1, signedOut: false },
    { times: 2, signedOut: true },
  ])('is signed out after $times rejected requests: $signedOut', async ({ times, signedOut }) => {
    platform.faults.add({ path: '/api/olo/users/*', status: 401, times });
    const cards = ask('/olo/users/null/billingaccounts');

    const message = translate('Error.logged_out');
    if (signedOut) await expect(cards).rejects.toMatchObject({ status: 401, error: { message } });
    else await expect(cards).resolves.toHaveProperty('billingaccounts');
    expect(signOut).toHaveBeenCalledTimes(signedOut ? 1 : 0);
  });
});
