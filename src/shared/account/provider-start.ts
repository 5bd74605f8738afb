import { readStored, removeStored, writeStored } from '../../core/browser-storage';
import { longestPause, visitArea } from '../../core/state/persistence/visit';
import { clock } from '../../core/time/clock';

/** A sign-in that has left for the page of Apple, Google or Azure. */
interface ProviderStart {
  provider: string;
  state: string;
  at: number;
  /** From where the guest has left. */
  page: string;
}

const storageKey = 'providerStart';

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
  const start: ProviderStart = { provider, state, at: clock.now(), page: location.pathname };
  writeStored(visitArea(), storageKey, JSON.stringify(start));
  return address.href;
}

/** Whose answer it is, if it belongs to the start. Not every provider brings the `state` back. */
export function providerOf(answer: { state?: string }): string | undefined {
  const start = keptStart();
  if (!start || clock.now() - start.at > longestPause) return undefined;
  return (answer.state ?? start.state) === start.state ? start.provider : undefined;
}

export function giveUpProvider(): void {
  removeStored(visitArea(), storageKey);
}

/** Whoever goes on elsewhere has given it up. Back where they began, a step forward leads there again. */
export function leaveProvider(nextPage: string): void {
  // The callback's page still reads the answer.
  if (nextPage.startsWith('/oauth')) return;
  if (nextPage.split(/[?#]/)[0] !== keptStart()?.page) giveUpProvider();
}

function keptStart(): ProviderStart | null {
  return JSON.parse(readStored(visitArea(), storageKey) ?? 'null') as ProviderStart | null;
}
