import { defer, firstValueFrom, retry, throwError, timer } from 'rxjs';
import { isRejection, isTimeout } from './failure';

/**
 * Retries a request unless the server rejects it, because a lost connection needs a moment to come
 * back. `pauses` has the milliseconds to wait before each retry; after a timeout, the guest has waited
 * long enough.
 */
export function withRetry<Answer>(ask: () => Promise<Answer>, pauses = [1000]): Promise<Answer> {
  const delay = (failure: unknown, attempt: number) =>
    isRejection(failure)
      ? throwError(() => failure)
      : timer(isTimeout(failure) ? 0 : pauses[attempt - 1]!);
  return firstValueFrom(defer(ask).pipe(retry({ count: pauses.length, delay })));
}
