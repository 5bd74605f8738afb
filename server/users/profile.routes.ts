/*
 * Lets users read, change and delete their account, and change or reset its password. Most
 * requests need a signed-in user, whom `requireUser` finds. A reset works without a session: the
 * first request mails a link with a login code, and a second one sends that code back with the new
 * password. Some routes differ only in path or body shape and share one handler.
 */
import type { FastifyRequest } from 'fastify';
import { Type } from 'typebox';
import type { Platform } from '../platform/platform.ts';
import type { Server } from '../platform/server.ts';
import { readChanges, profileFields, showProfile } from './profile.ts';
import { requireUser } from './user.ts';

/** The user's own account. */
export function profileRoutes(server: Server, platform: Platform): void {
  const show = async (request: FastifyRequest) =>
    showProfile(requireUser(request), platform.users.requireSession(request));
  server.get('/profiles', show);
  // Accounts need no confirmation here.
  server.post('/profiles/verify', show);

  server.put('/profiles', { schema: { body: Type.Object(profileFields) } }, async (request) => {
    const user = requireUser(request);
    // The answer below is built from the same `user` object, so it relies on `change` updating
    // that object in place.
    platform.users.change(user, readChanges(request.body));
    return showProfile(user, platform.users.requireSession(request));
  });

  server.delete('/profiles', async (request) => {
    // Removes the account itself; logging out only ends a session.
    platform.users.remove(requireUser(request));
    return {};
  });

  for (const path of ['/profiles/resetpassword', '/sessionm/passwordreset']) {
    server.post(
      path,
      { schema: { body: Type.Object({ email: Type.String() }) } },
      async ({ body, headers }, reply) => {
        const user = platform.users.findByEmail(body.email);
        if (user) {
          const app = headers.origin ?? 'http://localhost:4200';
          // This is the same kind of code that the sign-in routes redeem, here sent by mail.
          const token = platform.users.createLoginCode(user);
          const query = `verification_token=${token}&user_id=${user.userId}`;
          const link = `${app}/account/forgot-password?${query}`;
          platform.journal.addMail({ email: user.email, link });
          return {};
        }
        // Sent both as `error` and as `message`, for readers of either field.
        const message = 'There is no account with this e-mail address.';
        // The form shows `error` as text, so it can't be an object here.
        return reply.code(404).send({ error: message, message });
      },
    );
  }

  const resetPassword = (token: string, password: string) => {
    // The code is redeemed first, as an argument. If that throws, the password stays as it was.
    // The user isn't signed in by this and gets an empty answer.
    platform.users.setPassword(platform.users.redeemLoginCode(token), password);
    return {};
  };
  server.post(
    '/profiles/confirmresetpassword',
    {
      schema: { body: Type.Object({ verificationToken: Type.String(), password: Type.String() }) },
    },
    async ({ body }) => resetPassword(body.verificationToken, body.password),
  );
  const NewPassword = Type.Object({ token: Type.String(), password: Type.String() });
  // The same reset as above, with token and password nested in `updatePassword`.
  server.post(
    '/ravelli/completepasswordreset',
    { schema: { body: Type.Object({ updatePassword: NewPassword }) } },
    async ({ body: { updatePassword } }) =>
      resetPassword(updatePassword.token, updatePassword.password),
  );

  server.post(
    '/profiles/changepassword',
    {
      schema: { body: Type.Object({ currentPassword: Type.String(), newPassword: Type.String() }) },
    },
    async (request) => {
      const { currentPassword, newPassword } = request.body;
      // Unlike a reset, this needs a session and the current password.
      platform.users.changePassword(requireUser(request), currentPassword, newPassword);
      return {};
    },
  );
}
