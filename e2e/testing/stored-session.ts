/*
 * Signs the user in on the platform directly and plants the resulting profile and its token, each
 * serialized and encrypted separately, in the local storage of the context's pages.
 */
import type { BrowserContext } from '@playwright/test';
import { stringify } from 'flatted';
import type { Platform } from '../../server/platform/platform.ts';
import { showProfile } from '../../server/users/profile.ts';
import { encrypt } from '../../src/core/encryption/encryption.ts';

/** Stores a session before the first script of the app runs, as an earlier sign-in does. */
export async function storeSession(
  context: BrowserContext,
  platform: Platform,
  userId: string,
): Promise<void> {
  const user = platform.users.get(userId);
  if (!user) throw new Error(`There is no user ${userId}.`);
  const profile = showProfile(user, platform.users.signIn(user));
  const saved = (value: unknown) => encrypt(stringify(value), 'mornvale');
  const state = JSON.stringify({
    authentication: saved(profile),
    authenticationOauth: saved(profile.authToken),
  });
  // This runs on each page load, so it writes only while nothing is stored. Otherwise, a reload
  // would overwrite what the app has saved since.
  await context.addInitScript((text) => {
    if (!localStorage.getItem('reduxStore')) localStorage.setItem('reduxStore', text);
  }, state);
}
