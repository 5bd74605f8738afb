import { libraryEnvironment } from '../../config/environment';

/** In milliseconds: who comes back after longer than that begins another visit. */
export const longestPause = 10 * 60_000;

/** A visit ends with its tab. A phone has none, and may end the app while its guest reads a code elsewhere. */
export function visitArea() {
  return libraryEnvironment.isMobileApp ? 'localStorage' : 'sessionStorage';
}
