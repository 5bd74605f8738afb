import { readStored, removeStored, writeStored } from '../../core/browser-storage';
import { libraryEnvironment } from '../../core/config/environment';
import { clock } from '../../core/time/clock';

/** A sign-in that has left for the page of Apple, Google or Azure. */
interface ProviderStart {
  provider: string;
  state: string;
  at: number;
}

const storageKey = 'providerStart';
/** In milliseconds: so long a guest may take to say there who they are. */
const patience = 10 * 60_000;

// Anybody can send a link that looks like the provider's answer, and would have the guest in an account
// of theirs. So an answer counts for the one start that it belongs to, and that start soon ends.

/** Gives the address of the provider's page, with the `state` that comes back with its answer. */
export function beginAtProvider(provider: string, page: string): string {
  const address = new URL(page);
  let state = address.searchParams.get('state');
  if (!state) {
    state = crypto.getRandomValues(new Uint32Array(4)).join('');
    address.search += `${address.search && '&'}state=${state}`;
  }
  const start: ProviderStart = { provider, state, at: clock.now() };
  writeStored(area(), storageKey, JSON.stringify(start));
  return address.href;
}

/** Whose answer it is, if it belongs to the start. Not every provider brings the `state` back. */
export function providerOf(answer: { state?: string }): string | undefined {
  const start = JSON.parse(readStored(area(), storageKey) ?? 'null') as ProviderStart | null;
  if (!start || clock.now() - start.at > patience) return undefined;
  return (answer.state ?? start.state) === start.state ? start.provider : undefined;
}

/** Whoever goes on elsewhere has done so. The callback's page still reads the answer. */
export function giveUpProvider(nextPage = ''): void {
  if (!nextPage.startsWith('/oauth')) removeStored(area(), storageKey);
}

/** A start ends with its tab. The phone may end the app meanwhile, and that has no tabs. */
function area() {
  return libraryEnvironment.isMobileApp ? 'localStorage' : 'sessionStorage';
}
