// A small script inside index.html. What home shows a new guest first is on its way while the app
// itself still loads; the request layer then finds it there.
import { addressOfEntries } from './api/content/entries';
import { fetchHero } from './api/content/hero';
import { askEarly } from './api/early-answers';
import { readStored, stateKey, writeStored } from './core/browser-storage';
import { apiBaseUrl, apiClientId } from './core/config/platform';

const isAtHome = document.documentElement.classList.contains('at-home');
const isNewGuest = !readStored('localStorage', stateKey);
const isInstalled = 'Capacitor' in window;

if (isAtHome && isNewGuest && !isInstalled) fetchHero(readEntries).catch(() => undefined);

async function readEntries<Entry>(path: string): Promise<Entry[]> {
  const answer = await askEarly(addressOfEntries(apiBaseUrl, path), {
    'Content-Type': 'application/json',
    clientid: apiClientId,
    'cuvel-platform': 'web',
    'x-cvapi-trace-id': idIn('localStorage', 'cv_trace_id'),
    'x-cvapi-session-id': idIn('sessionStorage', 'cv_session_id'),
  });
  return (answer as { content: Entry[] }).content;
}

/** The app goes on with the same. */
function idIn(area: 'localStorage' | 'sessionStorage', key: string): string {
  const id = readStored(area, key) ?? crypto.randomUUID();
  writeStored(area, key, id);
  return id;
}
