/**
 * The bodies that src/early.ts prefetches before the app runs, by URL. If a prefetch fails, its
 * body is undefined, and the app sends the request itself.
 */
type PrefetchedBodies = Map<string, Promise<unknown>>;

const page = globalThis as { earlyAnswers?: PrefetchedBodies };

export function prefetchResponse(url: string, headers: Record<string, string>): Promise<unknown> {
  const body = fetch(url, { headers, credentials: 'include' })
    .then((response) => (response.ok ? response.json() : undefined))
    .catch(() => undefined);
  (page.earlyAnswers ??= new Map()).set(url, body);
  // Delete a response that the app hasn't used by then, because it may be out of date.
  setTimeout(() => page.earlyAnswers?.delete(url), 30_000);
  return body;
}

/** Returns a prefetched response, but only once: later requests want fresh data. */
export function takePrefetchedResponse(url: string): Promise<unknown> | undefined {
  const response = page.earlyAnswers?.get(url);
  page.earlyAnswers?.delete(url);
  return response;
}
