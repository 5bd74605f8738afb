// A small script inside index.html. What a new guest's first page shows is on its way while the app
// itself still loads; the request layer then finds it there.
import { addressOfEntries } from './api/content/entries';
import { prefetchResponse } from './api/prefetched-responses';
import { type Reader, readFirstPage } from './api/first-pages';
import { menuRequest, restaurantRequest } from './api/restaurant-request';
import { readStored, stateKey, writeStored } from './core/browser-storage';
import type { Environment } from './core/config/environment.type';

/** The few settings that tools/early-script.mjs puts in. */
declare const SETTINGS: Environment;
const settings = SETTINGS;

const isNewGuest = !readStored('localStorage', stateKey);
const isInstalled = 'Capacitor' in window;
// A form can be filled in before the picture behind it is there.
const isForm = location.pathname.startsWith('/account/');

const reader: Reader = {
  async entries<Entry>(path: string) {
    const url = addressOfEntries(settings.apiBaseUrl, path);
    return (await ask<{ content: Entry[] }>(url)).content;
  },

  async restaurant(idOrSlug) {
    const { id } = await ask<{ id?: number }>(addressOf(restaurantRequest(settings, idOrSlug)));
    // For a restaurant that it doesn't know, the platform may answer with nothing.
    if (id) await ask(addressOf(menuRequest(settings, id)));
    // Its pictures are found by the records, which come with the app.
    return undefined;
  },
};

if (isNewGuest && !isInstalled && !isForm) {
  readFirstPage(location.pathname, reader).catch(() => undefined);
}

/** Fails where there is no answer: the app asks again. */
async function ask<Answer>(url: string): Promise<Answer> {
  const answer = await prefetchResponse(url, {
    'Content-Type': 'application/json',
    clientid: settings.apiClientId,
    'cuvel-platform': 'web',
    'x-cvapi-trace-id': idIn('localStorage', 'cv_trace_id'),
    'x-cvapi-session-id': idIn('sessionStorage', 'cv_session_id'),
  });
  return answer as Answer;
}

/** As the client of the app writes it, which encodes no comma. */
function addressOf({ url, params }: { url: string; params: Record<string, string> }): string {
  const query = Object.entries(params).map((pair) => pair.join('='));
  return `${url}?${query.join('&')}`;
}

/** The app goes on with the same. */
function idIn(area: 'localStorage' | 'sessionStorage', key: string): string {
  const id = readStored(area, key) ?? crypto.randomUUID();
  writeStored(area, key, id);
  return id;
}
