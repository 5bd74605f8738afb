import { libraryEnvironment } from '../../config/environment';

/** In milliseconds. A guest who returns later starts a new visit. */
export const VISIT_TIMEOUT = 10 * 60_000;

/**
 * Returns where to store data of a visit. In browsers, a visit ends with the tab. A phone can close
 * the app while the guest reads a sign-in code in another app, so there it needs localStorage.
 */
export function visitStorage() {
  return libraryEnvironment.isMobileApp ? 'localStorage' : 'sessionStorage';
}
