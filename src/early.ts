// A small script in index.html. For new guests, it prefetches the data of the first page while the
// app is still loading. The app's request layer then uses these responses.
import { urlOfEntries } from './api/content/entries';
import { prefetchResponse } from './api/prefetched-responses';
import { type Reader, readFirstPage } from './api/first-pages';
import { menuRequest, restaurantRequest } from './api/restaurant-request';
import { readStored, stateKey, writeStored } from './core/browser-storage';
import type { Environment } from './core/config/environment.type';

/** The settings that tools/early-script.mjs inserts. */
declare const SETTINGS: Environment;
const settings = SETTINGS;

const isNewGuest = !readStored('localStorage', stateKey);
const isInstalled = 'Capacitor' in window;
// Guests can fill in a form before the picture behind it has loaded.
const isForm = location.pathname.startsWith('/account/');

const reader: Reader = {
  async entries<Entry>(path: string) {
    const url = urlOfEntries(settings.apiBaseUrl, path);
    return (await request<{ content: Entry[] }>(url)).content;
  },

  async restaurant(idOrSlug) {
    const { id } = await request<{ id?: number }>(urlOf(restaurantRequest(settings, idOrSlug)));
    // For an unknown restaurant, the platform may send an empty response.
    if (id) await request(urlOf(menuRequest(settings, id)));
    // Finding the pictures needs the code of the records, which loads with the app.
    return undefined;
  },
};

if (isNewGuest && !isInstalled && !isForm) {
  readFirstPage(location.pathname, reader).catch(() => undefined);
}

/**
 * Returns the response body, or undefined if the request fails. The app then repeats the request.
 */
async function request<Result>(url: string): Promise<Result> {
  const response = await prefetchResponse(url, {
    'Content-Type': 'application/json',
    clientid: settings.apiClientId,
    'cuvel-platform': 'web',
    'x-cvapi-trace-id': getOrCreateId('localStorage', 'cv_trace_id'),
    'x-cvapi-session-id': getOrCreateId('sessionStorage', 'cv_session_id'),
  });
  return response as Result;
}

/** Builds the same URL as the app's HTTP client, which doesn't encode commas. */
function urlOf({ url, params }: { url: string; params: Record<string, string> }): string {
  const query = Object.entries(params).map((pair) => pair.join('='));
  return `${url}?${query.join('&')}`;
}

/** Returns the saved id, or creates one that the app will use, too. */
function getOrCreateId(area: 'localStorage' | 'sessionStorage', key: string): string {
  const id = readStored(area, key) ?? crypto.randomUUID();
  writeStored(area, key, id);
  return id;
}
