/*
 * Signs users in by texted code, password or login code, and renews or ends their sessions. With a
 * texted code, the app sends the same request twice: the first one is answered with an error of
 * status 402 and a request id, the second one adds the code and that id as headers. `TextedCodes`
 * keeps a callback in between, which returns the user once the code is redeemed. The ways to sign
 * in then meet in `signIn`, which hands over the basket and returns the profile with fresh tokens.
 */
import { randomUUID } from 'node:crypto';
import { Type } from 'typebox';
import { MaybeText } from '../platform/maybe-text.ts';
import { originOf } from '../platform/origin.ts';
import { PlatformError } from '../platform/platform-error.ts';
import type { Platform } from '../platform/platform.ts';
import type { Server } from '../platform/server.ts';
import { readChanges, parsePhone, profileFields, showProfile } from './profile.ts';
import { requireUser, type User } from './user.ts';

/**
 * Both are optional because the first request has no code yet. The names are in lower case, as
 * Node gives header names.
 */
const CodeStep = Type.Object({
  'mfa-verification-key': Type.Optional(Type.String()),
  'x-challenge-token': Type.Optional(Type.String()),
});

export function signInRoutes(server: Server, platform: Platform): void {
  server.post(
    '/profiles/login',
    {
      schema: {
        headers: CodeStep,
        body: Type.Object({
          phone: MaybeText,
          email: MaybeText,
          password: MaybeText,
          basketId: MaybeText,
        }),
      },
    },
    async ({ headers, body }) => {
      const { phone, email, password, basketId } = body;
      const code = headers['mfa-verification-key'];
      // Has to come first: the second request repeats the body of the first, which would otherwise
      // text another code.
      if (code) return signIn(redeemCode(code, headers['x-challenge-token']), basketId);

      if (email && password) return signIn(platform.users.findByLogin(email, password), basketId);
      // Reached when the email or the password is missing. Without a valid phone number, this
      // throws 422.
      const number = parsePhone(phone);
      const user = platform.users.findByPhone(number);
      if (user) throw textCode(number, () => user);
      // No code was sent for this request id, so it can't be redeemed.
      throw new PlatformError(404, 'There is no account for this phone number.', {
        requestId: `rq-${randomUUID()}`,
      });
    },
  );

  server.post(
    '/profiles',
    {
      schema: {
        headers: CodeStep,
        body: Type.Object({
          ...profileFields,
          firstName: Type.String({ minLength: 1 }),
          lastName: Type.String({ minLength: 1 }),
          email: Type.String(),
          password: MaybeText,
          basketId: MaybeText,
        }),
      },
    },
    async ({ headers, body }) => {
      const code = headers['mfa-verification-key'];
      if (code) return signIn(redeemCode(code, headers['x-challenge-token']), body.basketId);

      const { firstName, lastName, email } = body;
      // `readChanges` has checked the email at this point. The three fields are repeated because
      // its result is partial, while a new account needs them.
      const details = { ...readChanges(body), firstName, lastName, email };
      // With a password, the account is created at once and no code is texted.
      if (body.password) return signIn(platform.users.add(details, body.password), body.basketId);
      const phone = parsePhone(body.phone);
      // Reports a taken email or phone before a code is texted, rather than after the guest has
      // entered it.
      platform.users.checkNotTaken(details);
      // The account is added only when the code is redeemed, with the details of the first
      // request. From the second body, only `basketId` is used.
      throw textCode(phone, () => platform.users.add(details));
    },
  );

  server.post(
    '/profiles/sso',
    {
      schema: {
        body: Type.Object({
          redirectUri: MaybeText,
          providerToken: MaybeText,
          basketId: MaybeText,
        }),
      },
    },
    async (request) => {
      const { redirectUri, providerToken, basketId } = request.body;
      if (providerToken) return signIn(platform.users.redeemLoginCode(providerToken), basketId);
      // Without a provider token, the answer tells the app where to send the user.
      // `URLSearchParams` escapes the address to return to.
      const query = new URLSearchParams({ redirect_uri: redirectUri ?? '' });
      return { redirectUri: `${originOf(request)}/outside/signin?${query}` };
    },
  );

  server.get(
    '/cognito/authorization',
    { schema: { querystring: Type.Object({ code: Type.String(), basketId: MaybeText }) } },
    async ({ query }) => signIn(platform.users.redeemLoginCode(query.code), query.basketId),
  );

  server.delete('/profiles/logout', async (request) => {
    requireUser(request);
    platform.users.signOut(platform.users.requireSession(request));
    return {};
  });

  // Expects the refresh token in the `Authorization` header; an access token is answered with 401.
  server.post('/profiles/refresh', { config: { readsOwnToken: true } }, async (request) =>
    platform.users.refreshTokens(platform.users.requireSession(request, 'rt')),
  );

  server.post(
    '/profiles/token-exchange',
    {
      config: { readsOwnToken: true },
      schema: { body: Type.Object({ tokens: Type.Array(Type.String()) }) },
    },
    async ({ body }) => {
      // Unusable tokens become empty lists, which `flatMap` drops, so the first usable token wins
      // wherever it stands.
      const [session] = body.tokens.flatMap((token) => platform.users.session('at', token) ?? []);
      if (!session) throw new PlatformError(401, 'Please sign in again.');
      return { authToken: platform.users.refreshTokens(session) };
    },
  );

  /** Signs a user in and gives them the bag they have filled. */
  function signIn(user: User, basketId: string | null | undefined) {
    // Comes before the session starts, so a basket that can't be assigned leaves no session
    // behind.
    if (basketId) platform.baskets.assignOwner(basketId, user);
    return showProfile(user, platform.users.signIn(user));
  }

  // Runs the callback given to `textCode`: a login returns the user found earlier, a sign-up
  // creates one now.
  function redeemCode(code: string, requestId = ''): User {
    return platform.users.codes.redeem(requestId, code);
  }

  /** Texts a code and returns an error with status 402, which makes the app ask for the code. */
  function textCode(phone: string, signIn: () => User): PlatformError {
    // `sent` holds the request id but not the code. The app returns the id as `x-challenge-token`.
    const sent = platform.users.codes.send(phone, signIn);
    return new PlatformError(402, 'We have texted you a code.', sent);
  }
}
