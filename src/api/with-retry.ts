import { defer, firstValueFrom, retry, throwError, timer } from 'rxjs';
import { isRejection } from './failure';

/**
 * Asks again while no answer comes: a connection that was lost needs a moment to come back. `pauses`
 * says how long to wait before each further try, in milliseconds.
 */
export function withRetry<Answer>(ask: () => Promise<Answer>, pauses = [1000]): Promise<Answer> {
  const delay = (failure: unknown, attempt: number) =>
    isRejection(failure) ? throwError(() => failure) : timer(pauses[attempt - 1]!);
  return firstValueFrom(defer(ask).pipe(retry({ count: pauses.length, delay })));
}
