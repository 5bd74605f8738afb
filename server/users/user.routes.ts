import { randomUUID } from 'node:crypto';
import type { FastifyRequest } from 'fastify';
import { Type } from 'typebox';
import { originOf } from '../platform/origin.ts';
import { PlatformError } from '../platform/platform-error.ts';
import type { Platform } from '../platform/platform.ts';
import type { Server } from '../platform/server.ts';
import { faultsOf } from './passwords.ts';
import { type Session, tokensOf } from './tokens.ts';
import { signedIn, toPhone, type User } from './user.ts';

const Text = Type.Optional(Type.Union([Type.String(), Type.Null()]));
const Flag = Type.Optional(Type.Union([Type.Boolean(), Type.Null()]));

/** What a person may change of their own profile. */
const profileFields = {
  firstName: Text,
  lastName: Text,
  email: Text,
  phone: Text,
  zipCode: Text,
  birthday: Text,
  anniversary: Text,
  emailOptIn: Flag,
  smsOptIn: Flag,
  marketingSms: Flag,
  pushOptIn: Flag,
  termsAndConditions: Flag,
  favouriteLocationExtrefs: Text,
  favouriteLocationIds: Text,
  mfaOptIn: Flag,
  mfaDeliveryPreference: Text,
};

const CodeStep = Type.Object({
  'mfa-verification-key': Type.Optional(Type.String()),
  'x-challenge-token': Type.Optional(Type.String()),
});

/** Sign-in, sign-up and the profile. */
export function userRoutes(server: Server, platform: Platform): void {
  server.post(
    '/profiles/login',
    {
      schema: {
        headers: CodeStep,
        body: Type.Object({ phone: Text, email: Text, password: Text, basketId: Text }),
      },
    },
    async ({ headers, body }) => {
      const { phone, email, password, basketId } = body;
      const code = headers['mfa-verification-key'];
      if (code) return signIn(codeOwner(code, headers['x-challenge-token']), basketId);

      if (email && password) {
        const user = platform.users.withEmail(email);
        if (user && platform.users.hasPassword(user, password)) return signIn(user, basketId);
        throw new PlatformError(401, 'The e-mail address or the password is wrong.');
      }
      const number = phoneFrom(phone);
      const user = platform.users.withPhone(number);
      if (user) throw codeTexted(number, () => user);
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
          basketId: Text,
        }),
      },
    },
    async ({ headers, body }) => {
      const code = headers['mfa-verification-key'];
      if (code) return signIn(codeOwner(code, headers['x-challenge-token']), body.basketId);

      const { firstName, lastName, email } = body;
      const phone = phoneFrom(body.phone);
      const details = { ...changesFrom(body), firstName, lastName, email, phone };
      platform.users.checkFree(details);
      throw codeTexted(phone, () => platform.users.add(details));
    },
  );

  server.get('/profiles', async (request) => profile(signedIn(request), sessionOf(request)));

  server.put('/profiles', { schema: { body: Type.Object(profileFields) } }, async (request) => {
    const user = signedIn(request);
    platform.users.change(user, changesFrom(request.body));
    return profile(user, sessionOf(request));
  });

  server.delete('/profiles', async (request) => {
    platform.users.remove(signedIn(request));
    return {};
  });

  server.delete('/profiles/logout', async (request) => {
    signedIn(request);
    platform.users.signOut(sessionOf(request));
    return {};
  });

  server.post('/profiles/refresh', { config: { readsOwnToken: true } }, async (request) =>
    platform.users.renew(sessionOf(request, 'rt')),
  );

  server.post(
    '/profiles/token-exchange',
    {
      config: { readsOwnToken: true },
      schema: { body: Type.Object({ tokens: Type.Array(Type.String()) }) },
    },
    async ({ body }) => {
      const [session] = body.tokens.flatMap((token) => platform.users.session('at', token) ?? []);
      if (!session) throw new PlatformError(401, 'Please sign in again.');
      return { authToken: platform.users.renew(session) };
    },
  );

  server.post(
    '/profiles/resetpassword',
    { schema: { body: Type.Object({ email: Type.String() }) } },
    async ({ body }, reply) => {
      if (platform.users.withEmail(body.email)) return {};
      const message = 'There is no account with this e-mail address.';
      // The form behind this call shows `error` itself, so here it is a text.
      return reply.code(404).send({ error: message, message });
    },
  );

  server.post(
    '/profiles/changepassword',
    {
      schema: { body: Type.Object({ currentPassword: Type.String(), newPassword: Type.String() }) },
    },
    async (request) => {
      const user = signedIn(request);
      const { currentPassword, newPassword } = request.body;
      if (!platform.users.hasPassword(user, currentPassword)) {
        throw badFields({ current_password: 'The current password is wrong.' });
      }
      if (newPassword === currentPassword) {
        throw badFields({ user: { password: 'The new password cannot be same as the old one.' } });
      }
      const faults = faultsOf(newPassword);
      if (faults.length) throw badFields({ password: faults });
      platform.users.setPassword(user, newPassword);
      return {};
    },
  );

  server.post(
    '/profiles/sso',
    {
      schema: { body: Type.Object({ redirectUri: Text, providerToken: Text, basketId: Text }) },
    },
    async (request) => {
      const { redirectUri, providerToken, basketId } = request.body;
      if (providerToken) return signIn(platform.users.redeemOutsideCode(providerToken), basketId);
      const query = new URLSearchParams({ redirect_uri: redirectUri ?? '' });
      return { redirectUri: `${originOf(request)}/outside/signin?${query}` };
    },
  );

  server.get(
    '/cognito/authorization',
    { schema: { querystring: Type.Object({ code: Type.String(), basketId: Text }) } },
    async ({ query }) => signIn(platform.users.redeemOutsideCode(query.code), query.basketId),
  );

  /** A sign-in keeps the bag that the guest has filled. */
  function signIn(user: User, basketId: string | null | undefined) {
    if (basketId) platform.baskets.giveTo(basketId, user);
    return profile(user, platform.users.signIn(user));
  }

  function codeOwner(code: string, requestId = ''): User {
    return platform.users.codes.redeem(requestId, code);
  }

  /** The app asks for the code when it sees this status. */
  function codeTexted(phone: string, signIn: () => User): PlatformError {
    const sent = platform.users.codes.send(phone, signIn);
    return new PlatformError(402, 'We have texted you a code.', sent);
  }

  function sessionOf(request: FastifyRequest, kind: 'at' | 'rt' = 'at'): Session {
    const token = request.headers.authorization?.replace('Bearer ', '') ?? '';
    const session = platform.users.session(kind, token);
    if (!session) throw new PlatformError(401, 'Please sign in again.');
    return session;
  }
}

/** The app takes its tokens from whatever profile it read last. */
function profile(user: User, session: Session) {
  return {
    ...user,
    commerceProviderId: user.userId,
    loyaltyId: null,
    authToken: tokensOf(session),
  };
}

function changesFrom(body: Record<string, unknown>): Partial<User> {
  const changes = Object.keys(profileFields)
    .filter((field) => body[field] !== undefined && body[field] !== null)
    .map((field) => [field, body[field]]);
  const { phone, ...rest }: Partial<User> = Object.fromEntries(changes);
  if (rest.email !== undefined && !/^\S+@\S+\.\S+$/.test(rest.email)) {
    throw badFields({ email: ['This is not an e-mail address.'] });
  }
  return phone === undefined ? rest : { ...rest, phone: phoneFrom(phone) };
}

function phoneFrom(text: string | null | undefined): string {
  const phone = toPhone(text ?? '');
  if (!phone) throw badFields({ phone: ['A phone number has ten digits.'] });
  return phone;
}

function badFields(errors: Record<string, unknown>): PlatformError {
  return new PlatformError(422, 'Please check what you have entered.', { errors });
}
