/*
 * Serves accounts to clients that use the older, lower-case field names. Requests are translated
 * into `User` fields on the way in, `platform.users` does the work, and the result is translated
 * back on the way out. Signing in returns the user together with an `authtoken`, which the client
 * puts into the path of later requests. Those requests resolve their user and session from the
 * request, so the handlers keep no state of their own. Changes go through `readChanges`, so both
 * formats share one set of checks.
 */
import type { FastifyRequest } from 'fastify';
import { Type } from 'typebox';
import { MaybeText } from '../platform/maybe-text.ts';
import { originOf } from '../platform/origin.ts';
import type { Platform } from '../platform/platform.ts';
import type { Server } from '../platform/server.ts';
import { readChanges, Flag } from './profile.ts';
import { type Session, tokensOf } from './tokens.ts';
import { requireUser, type User } from './user.ts';

/**
 * Shared by sign-up and the profile update. The update also takes `contactdetails`, the name under
 * which the phone is returned, so a client can send back what it has read.
 */
const details = {
  firstname: MaybeText,
  lastname: MaybeText,
  emailaddress: MaybeText,
  contactnumber: MaybeText,
};

/** Accounts for app builds before version 5 of the platform's API. */
export function olderUserRoutes(server: Server, platform: Platform): void {
  // This answer wraps the user in `user`, whereas `/users/create` and `/users/getorcreate` return
  // the same object bare.
  server.post(
    '/users/authenticate',
    { schema: { body: Type.Object({ login: Type.String(), password: Type.String() }) } },
    async ({ body }) => ({ user: signIn(platform.users.findByLogin(body.login, body.password)) }),
  );

  server.post(
    '/users/create',
    { schema: { body: Type.Object({ ...details, password: Type.String() }) } },
    async ({ body }) => {
      const { firstname, lastname, emailaddress, password } = body;
      const names = { firstName: firstname ?? '', lastName: lastname ?? '' };
      const email = emailaddress ?? '';
      // The names and the email come after the converted body because `readChanges` drops missing
      // and null fields. Without `lastname`, for example, the new user gets `lastName: ''` rather
      // than no such field.
      return signIn(platform.users.add({ ...fromOlderFormat(body), ...names, email }, password));
    },
  );

  server.post(
    '/users/getorcreate',
    { schema: { body: Type.Object({ providertoken: Type.String() }) } },
    async ({ body }) => signIn(platform.users.redeemLoginCode(body.providertoken)),
  );

  server.post(
    '/users/forgotpassword',
    { schema: { body: Type.Object({ emailaddress: Type.String() }) } },
    async (request) => {
      // The older API resets passwords on its own site.
      const link = `${originOf(request)}/outside/elsewhere`;
      // The address isn't looked up, so the answer is the same whether or not an account uses it.
      platform.journal.addMail({ email: request.body.emailaddress, link });
      return {};
    },
  );

  const show = async (request: FastifyRequest) =>
    toOlderFormat(requireUser(request), platform.users.requireSession(request));
  // Both addresses share their handlers: `/users/:authtoken` and
  // `/users/:authtoken/contactdetails`.
  for (const path of ['', '/contactdetails']) {
    server.get(`/users/:authtoken${path}`, show);
    server.put(
      `/users/:authtoken${path}`,
      { schema: { body: Type.Object({ ...details, contactdetails: MaybeText }) } },
      async (request) => {
        platform.users.change(requireUser(request), fromOlderFormat(request.body));
        // Resolves the user again after the change, so the answer doesn't depend on an object read
        // before it.
        return show(request);
      },
    );
  }
  const showOptions = async (request: FastifyRequest) => {
    const { emailOptIn, smsOptIn } = requireUser(request);
    // `optin` goes out as text, such as 'true', while `sms_opt_in` keeps its type. Clients depend
    // on this difference.
    return { optin: `${emailOptIn}`, sms_opt_in: smsOptIn };
  };
  server.get('/users/:authtoken/contactoptions', showOptions);
  server.put(
    '/users/:authtoken/contactoptions',
    { schema: { body: Type.Object({ optin: Flag, sms_opt_in: Flag }) } },
    async (request) => {
      const { optin: emailOptIn, sms_opt_in: smsOptIn } = request.body;
      // `readChanges` skips missing and null flags, so a request with only `optin` leaves the SMS
      // choice as it is. False counts as a change.
      platform.users.change(requireUser(request), readChanges({ emailOptIn, smsOptIn }));
      return showOptions(request);
    },
  );
  server.post(
    '/users/:authtoken/password',
    {
      schema: { body: Type.Object({ currentpassword: Type.String(), newpassword: Type.String() }) },
    },
    async (request) => {
      const { currentpassword, newpassword } = request.body;
      platform.users.changePassword(requireUser(request), currentpassword, newpassword);
      return {};
    },
  );
  server.delete('/users/:authtoken', async (request) => {
    // Ends the session but keeps the account.
    platform.users.signOut(platform.users.requireSession(request));
    return {};
  });

  function signIn(user: User) {
    return toOlderFormat(user, platform.users.signIn(user));
  }
}

/**
 * The phone is taken out of the spread and goes out only as `contactdetails`. The other fields
 * keep their newer names beside the older ones, so a field added to `User` appears in these
 * answers too.
 */
function toOlderFormat({ phone, ...user }: User, session: Session) {
  return {
    ...user,
    authtoken: tokensOf(session).token,
    firstname: user.firstName,
    lastname: user.lastName,
    emailaddress: user.email,
    contactdetails: phone,
  };
}

function fromOlderFormat(body: Partial<Record<string, string | null>>): Partial<User> {
  // `contactnumber` wins over `contactdetails` unless it is missing or null. An empty text becomes
  // undefined, so `readChanges` skips it; otherwise `parsePhone` would reject the whole request
  // with 422.
  return readChanges({
    firstName: body['firstname'],
    lastName: body['lastname'],
    email: body['emailaddress'],
    phone: (body['contactnumber'] ?? body['contactdetails']) || undefined,
  });
}
