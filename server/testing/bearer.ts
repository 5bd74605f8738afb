import type { Platform } from '../platform/platform.ts';
import { tokensOf } from '../users/tokens.ts';

/** Signs a user in without a code and returns the `Authorization` header for their requests. */
export function bearerOf(platform: Platform, userId: string): { authorization: string } {
  const user = platform.users.get(userId);
  if (!user) throw new Error(`There is no user ${userId}.`);
  return { authorization: `Bearer ${tokensOf(platform.users.signIn(user)).token}` };
}
