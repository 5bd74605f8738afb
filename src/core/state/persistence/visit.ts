import { libraryEnvironment } from '../../config/environment';

/** In milliseconds. A guest who returns later starts a new visit. */
export const VISIT_TIMEOUT = 10 * 60_000;

/**
 * Returns where to store data of a visit. In browsers, it ends with the tab. Phones can close the
 * app while the guest reads a code elsewhere, so localStorage is needed there.
 */
export function visitStorage() {
  return libraryEnvironment.isMobileApp ? 'localStorage' : 'sessionStorage';
}
