import type { Platform } from '../platform/platform.ts';
import { tokensOf } from '../users/tokens.ts';

/** Returns the header of a signed-in user, without texting a code. */
export function bearerOf(platform: Platform, userId: string): { authorization: string } {
  const user = platform.users.get(userId);
  if (!user) throw new Error(`There is no user ${userId}.`);
  return { authorization: `Bearer ${tokensOf(platform.users.signIn(user)).token}` };
}
