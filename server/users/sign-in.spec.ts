/*
 * Tests signing in and the life of a session through the server's routes. Each test builds its own
 * platform and sends requests to it without a network. Texted codes are read from the platform's
 * journal, and expiry is tested by setting the platform's clock instead of waiting. The first
 * group covers the two requests of a texted code, the second one what a signed-in user can do with
 * the tokens.
 */
import { describe, expect, it } from 'vitest';
import { buildServer } from '../app.ts';
import { Platform } from '../platform/platform.ts';

/**
 * The phone of an account that a new platform already has: user us-0001, named Dana.
 */
const dana = '2175550143';
/**
 * Has no account at first. The phone is formatted on purpose, to show that it is stored in another
 * form.
 */
const newcomer = {
  firstName: 'Eva',
  lastName: 'Lee',
  email: 'eva@example.com',
  phone: '(217) 555-0166',
};

function setUpPlatform() {
  const platform = new Platform();
  const server = buildServer(platform);

  // Every key except `body` is sent as a header, so tests can spread tokens and codes into the
  // options.
  const call = async (
    method: 'GET' | 'POST' | 'PUT' | 'DELETE',
    path: string,
    { body, ...headers }: Record<string, unknown> & { body?: object } = {},
  ) => {
    const answer = await server.inject({
      method,
      url: `/api${path}`,
      headers: headers as Record<string, string>,
      ...(body && { payload: body }),
    });
    return { status: answer.statusCode, body: answer.json() };
  };
  // Empty if no code was texted yet, which the tests use to check that none was.
  const lastCode = () => platform.journal.codes.at(-1)?.code ?? '';

  /** Sends the request twice, the second time with the texted code. */
  const signIn = async (path: string, body: object, code = lastCode) => {
    const { requestId } = (await call('POST', path, { body })).body;
    // `code` is a function because the code exists only after the first request. Read any earlier,
    // it would be missing or belong to a previous request.
    const headers = { 'mfa-verification-key': code(), 'x-challenge-token': requestId };
    return call('POST', path, { body, ...headers });
  };
  return { platform, call, signIn, lastCode };
}

describe('signing in with a texted code', () => {
  // A 402 means that a code was texted. The missing names fail the route's schema with 400 before
  // its handler runs, while 422 comes from the checks inside. 'Brunch' breaks both password rules:
  // it has six characters and no digit.
  it.each([
    {
      what: 'login with a known phone',
      path: '/profiles/login',
      body: { phone: dana },
      status: 402,
    },
    {
      what: 'login with a country code',
      path: '/profiles/login',
      body: { phone: '1' + dana },
      status: 402,
    },
    {
      what: 'login with an unknown phone',
      path: '/profiles/login',
      body: { phone: '2175550166' },
      status: 404,
    },
    {
      what: 'login with an invalid phone',
      path: '/profiles/login',
      body: { phone: '12' },
      status: 422,
    },
    { what: 'sign-up', path: '/profiles', body: newcomer, status: 402 },
    {
      what: 'sign-up with a password',
      path: '/profiles',
      body: { ...newcomer, password: 'Brunch-4-two' },
      status: 200,
    },
    {
      what: 'sign-up with too short a password',
      path: '/profiles',
      body: { ...newcomer, password: 'Brunch' },
      status: 422,
    },
    {
      what: 'sign-up with a taken email',
      path: '/profiles',
      body: { ...newcomer, email: 'Taken@example.com' },
      status: 409,
    },
    {
      what: 'sign-up with a taken phone',
      path: '/profiles',
      body: { ...newcomer, phone: dana },
      status: 409,
    },
    { what: 'sign-up without a name', path: '/profiles', body: { phone: dana }, status: 400 },
  ])('returns $status to the first request: $what', async ({ path, body, status }) => {
    const { call, lastCode } = setUpPlatform();

    const answer = await call('POST', path, { body });

    expect(answer.status).toBe(status);
    // An unknown phone gets a request id as well, though no code is texted, as the next check
    // shows.
    expect(Boolean(answer.body.requestId)).toBe(status === 402 || status === 404);
    expect(lastCode() !== '').toBe(status === 402);
  });

  // The first code has seven characters, so it can't match a texted one by chance. The other two
  // are the fixed codes of `TextedCodes`, which give the same result on every run.
  it.each([
    { code: '654321x', status: 422 },
    { code: '123456', status: 200 },
    { code: '000000', status: 500 },
  ])('returns $status to the code $code', async ({ code, status }) => {
    const { signIn } = setUpPlatform();
    expect((await signIn('/profiles/login', { phone: dana }, () => code)).status).toBe(status);
  });

  it('creates an account only after the code was entered', async () => {
    const { call, signIn } = setUpPlatform();
    // Only the first step of the sign-up, so the login after it must not find an account.
    await call('POST', '/profiles', { body: newcomer });
    expect((await call('POST', '/profiles/login', { body: newcomer })).status).toBe(404);

    const { body: user } = await signIn('/profiles', newcomer);

    // A new user's fields are at the top level of the answer, while Dana's are under `profile`.
    expect(user).toMatchObject({ ...newcomer, phone: '+12175550166' });
    // The same login now texts a code, which proves that the account exists.
    expect((await call('POST', '/profiles/login', { body: newcomer })).status).toBe(402);
  });

  it('rejects codes that are expired, replaced or already used', async () => {
    const { platform, call, lastCode } = setUpPlatform();
    const body = { phone: dana };
    // The properties are evaluated in order: the request has to finish before `lastCode` reads the
    // code that it texted.
    const send = async () => ({
      'x-challenge-token': (await call('POST', '/profiles/login', { body })).body.requestId,
      'mfa-verification-key': lastCode(),
    });
    const redeem = async (headers: object) =>
      (await call('POST', '/profiles/login', { body, ...headers })).status;

    const replaced = await send();
    // Replaces the code above, because only one code is kept for each phone.
    const good = await send();
    expect(await redeem(replaced)).toBe(422);
    expect(await redeem(good)).toBe(200);
    expect(await redeem(good)).toBe(422);

    const old = await send();
    // A code is valid for ten minutes, and the end is exclusive: at exactly 600,000 ms it no
    // longer works.
    platform.clock.set(platform.clock.now() + 10 * 60_000);
    expect(await redeem(old)).toBe(422);
  });
});

describe('a signed-in user', () => {
  const bearer = (token: string) => ({ authorization: `Bearer ${token}` });

  it('keeps the session by refreshing its tokens, until signing out ends it', async () => {
    const { platform, call, signIn } = setUpPlatform();
    const first = (await signIn('/profiles/login', { phone: dana })).body.authToken;
    // Thirty seconds before the access token expires, so the refreshed tokens outlive the first
    // ones.
    platform.clock.set(first.expiresAt - 30_000);

    const second = (
      await call('POST', '/profiles/refresh', { ...bearer(first.refreshToken), body: {} })
    ).body;
    // Refreshing doesn't end the earlier access token, which works until its own expiry.
    expect((await call('GET', '/profiles', bearer(first.token))).status).toBe(200);
    expect(
      (await call('POST', '/profiles/refresh', { ...bearer(first.token), body: {} })).status,
    ).toBe(401);

    // The end is exclusive here too. The first token has expired, while the second one, issued
    // about thirty seconds ago, has most of its hour left.
    platform.clock.set(first.expiresAt);
    expect((await call('GET', '/profiles', bearer(first.token))).status).toBe(401);
    // Reading the profile returns the session's current tokens and doesn't renew them.
    expect((await call('GET', '/profiles', bearer(second.token))).body.authToken).toEqual(second);

    // Neither token has expired by now, so the two 401 answers below come from the ended session.
    await call('DELETE', '/profiles/logout', { ...bearer(second.token), body: {} });
    expect((await call('GET', '/profiles', bearer(second.token))).status).toBe(401);
    expect(
      (await call('POST', '/profiles/refresh', { ...bearer(first.refreshToken), body: {} })).status,
    ).toBe(401);
  });

  it.each([
    { clock: 'ahead', days: 400 },
    { clock: 'back', days: -400 },
  ])('stays signed in when the clock is set $clock', async ({ days }) => {
    const { platform, call, signIn } = setUpPlatform();
    const { refreshToken } = (await signIn('/profiles/login', { phone: dana })).body.authToken;
    // Moves the clock far beyond the hour of an access token, in either direction. Refresh tokens
    // have an infinite lifetime, so they can still be exchanged for tokens that fit the new time.
    platform.clock.set(platform.clock.now() + days * 24 * 60 * 60_000);

    const renewed = await call('POST', '/profiles/refresh', { ...bearer(refreshToken), body: {} });
    expect((await call('GET', '/profiles', bearer(renewed.body.token))).status).toBe(200);
  });

  it('is still signed in after a restart, but a forged token is rejected', async () => {
    const { token } = (await setUpPlatform().signIn('/profiles/login', { phone: dana })).body
      .authToken;
    // A second platform shares no memory with the first, like a server after a restart. The token
    // still works because it carries the user's id and is signed with a key that doesn't change.
    const { call } = setUpPlatform();

    expect((await call('GET', '/profiles', bearer(token))).body.profile.firstName).toBe('Dana');
    // Changes the user's id but keeps the signature and the length, so only the comparison of
    // signatures can reject it.
    const forged = token.replace('us-0001', 'us-0002');
    expect((await call('GET', '/profiles', bearer(forged))).status).toBe(401);
  });

  it('can change the profile, but not the birthday, and not to the phone of another user', async () => {
    const { call, signIn } = setUpPlatform();
    const { token } = (await signIn('/profiles/login', { phone: dana })).body.authToken;
    const change = (body: object) => call('PUT', '/profiles', { ...bearer(token), body });

    // Fields that can't be changed are ignored rather than rejected, so the new first name is
    // still saved. `userId` isn't among the profile fields; `birthday` passes `readChanges`, so
    // `platform.users.change` has to keep the stored one.
    const changed = await change({ firstName: 'Dan', birthday: '2000-01-01', userId: 'us-0002' });

    expect(changed.body.profile).toMatchObject({
      firstName: 'Dan',
      birthday: '1990-02-14',
      userId: 'us-0001',
    });
    expect((await change({ phone: '2175550199' })).status).toBe(409);
    // The error is listed under the field's name, where the form looks for it.
    expect((await change({ email: 'dana' })).body.errors).toHaveProperty('email');
  });
});
