import { readStored, writeStored } from '../../core/browser-storage';
import { VISIT_TIMEOUT, visitStorage } from '../../core/state/persistence/visit';
import { clock } from '../../core/time/clock';

/** A sign-in that continues on the page of Apple, Google or Azure. */
interface ProviderStart {
  provider: string;
  state: string;
  at: number;
  /** The page that the guest left. */
  page: string;
  /** The code of the response that we accepted. */
  usedCode?: string;
}

const storageKey = 'providerStart';

// Anybody could send the guest a link that looks like a provider's response and signs them in to
// the sender's account. So a response only counts if it matches a sign-in that started here
// recently.

/**
 * Saves the start of a sign-in and returns the URL of the provider's page. The response repeats
 * `state`.
 */
export function startProviderSignIn(provider: string, page: string): string {
  const url = new URL(page);
  let state = url.searchParams.get('state');
  if (!state) {
    state = crypto.getRandomValues(new Uint32Array(4)).join('');
    url.search += `${url.search && '&'}state=${state}`;
  }
  save({ provider, state, at: clock.now(), page: location.pathname });
  return url.href;
}

/**
 * Returns which provider sent the response, if it matches the saved start. Some providers don't
 * return `state`.
 */
export function findProviderOfResponse(response: { state?: string }): string | undefined {
  const start = readStart();
  if (!start || clock.now() - start.at > VISIT_TIMEOUT) return undefined;
  return isOfLastSignIn(response) ? start.provider : undefined;
}

/** Whether the response belongs to this tab's last sign-in, even if that one has ended. */
export function isOfLastSignIn(response: { state?: string }): boolean {
  const start = readStart();
  return !!start && (response.state ?? start.state) === start.state;
}

export function saveUsedCode(usedCode: string): void {
  const start = readStart();
  if (start) save({ ...start, usedCode });
}

/**
 * Whether the response belongs to this tab's last sign-in and has a code that we haven't used. A
 * reload of the callback page repeats the used code.
 */
export function isNewResponse(response: { code?: string; state?: string }): boolean {
  const { code } = response;
  return !!code && isOfLastSignIn(response) && code !== readStart()?.usedCode;
}

/**
 * Lets the sign-in expire, so that no other response counts. Its `state` stays for
 * `isOfLastSignIn()`.
 */
export function expireProviderStart(): void {
  const start = readStart();
  if (start) save({ ...start, at: 0 });
}

/**
 * Lets the sign-in expire if the guest moves on to another page. On the page where it started, the
 * browser's forward button can still return to the provider.
 */
export function expireAbandonedStart(nextPage: string): void {
  // The callback page still needs the saved start.
  if (nextPage.startsWith('/oauth')) return;
  if (nextPage.split(/[?#]/)[0] !== readStart()?.page) expireProviderStart();
}

function save(start: ProviderStart): void {
  writeStored(visitStorage(), storageKey, JSON.stringify(start));
}

function readStart(): ProviderStart | null {
  return JSON.parse(readStored(visitStorage(), storageKey) ?? 'null') as ProviderStart | null;
}
