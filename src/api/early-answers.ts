/**
 * What the page has asked for before the app runs, by address: see src/early.ts. Each answers with the
 * body, or with nothing where the app has to ask itself.
 */
type EarlyAnswers = Map<string, Promise<unknown>>;

const page = globalThis as { earlyAnswers?: EarlyAnswers };

export function askEarly(url: string, headers: Record<string, string>): Promise<unknown> {
  const answer = fetch(url, { headers, credentials: 'include', signal: AbortSignal.timeout(5000) })
    .then((response) => (response.ok ? response.json() : undefined))
    .catch(() => undefined);
  (page.earlyAnswers ??= new Map()).set(url, answer);
  // Who comes later wants to know how things are then.
  setTimeout(() => page.earlyAnswers?.delete(url), 30_000);
  return answer;
}

/** Hands it over once. */
export function takeEarly(url: string): Promise<unknown> | undefined {
  const answer = page.earlyAnswers?.get(url);
  page.earlyAnswers?.delete(url);
  return answer;
}
