import { defer, firstValueFrom, retry, throwError, timer } from 'rxjs';
import { isRejection, isTimeout } from './failure';

/**
 * Retries a request unless the server rejects it, because a lost connection needs a moment to come
 * back. `pauses` has the milliseconds to wait before each retry. After a timeout, it retries at
 * once, because the guest has waited long enough.
 */
export function withRetry<Result>(send: () => Promise<Result>, pauses = [1000]): Promise<Result> {
  const delay = (failure: unknown, attempt: number) =>
    isRejection(failure)
      ? throwError(() => failure)
      : timer(isTimeout(failure) ? 0 : pauses[attempt - 1]!);
  return firstValueFrom(defer(send).pipe(retry({ count: pauses.length, delay })));
}
