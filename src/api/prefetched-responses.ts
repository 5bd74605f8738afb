/**
 * What the page has asked for before the app runs, by address: see src/early.ts. Each answers with the
 * body, or with nothing where the app has to ask itself.
 */
type EarlyAnswers = Map<string, Promise<unknown>>;

const page = globalThis as { earlyAnswers?: EarlyAnswers };

export function prefetchResponse(url: string, headers: Record<string, string>): Promise<unknown> {
  const answer = fetch(url, { headers, credentials: 'include', signal: AbortSignal.timeout(5000) })
    .then((response) => (response.ok ? response.json() : undefined))
    .catch(() => undefined);
  (page.earlyAnswers ??= new Map()).set(url, answer);
  // An app that is slower than that asks for itself: things may have changed.
  setTimeout(() => page.earlyAnswers?.delete(url), 30_000);
  return answer;
}

/** The answer for the app, which gets each one once: a later request means to ask anew. */
export function takePrefetchedResponse(url: string): Promise<unknown> | undefined {
  const answer = page.earlyAnswers?.get(url);
  page.earlyAnswers?.delete(url);
  return answer;
}
