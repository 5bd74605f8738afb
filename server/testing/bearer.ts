import type { Platform } from '../platform/platform.ts';
import { tokensOf } from '../users/tokens.ts';

/** The header of a signed-in person, without the way through the texted code. */
export function bearerOf(platform: Platform, userId: string): { authorization: string } {
  const user = platform.users.get(userId);
  if (!user) throw new Error(`There is no user ${userId}.`);
  return { authorization: `Bearer ${tokensOf(platform.users.signIn(user)).token}` };
}
