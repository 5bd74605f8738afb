import { defer, firstValueFrom, retry, throwError, timer } from 'rxjs';
import { isRefusal } from './failure';

interface Patience {
  /** How long to wait before each further try, in milliseconds; one try after a second if left out. */
  pauses?: number[];
  hasLeft?: () => boolean;
}

/** Asks again while no answer comes: a connection that was lost needs a moment to come back. */
export function untilAnswered<Answer>(
  ask: () => Promise<Answer>,
  { pauses = [1000], hasLeft = () => false }: Patience = {},
): Promise<Answer> {
  const delay = (failure: unknown, attempt: number) =>
    isRefusal(failure) || hasLeft() ? throwError(() => failure) : timer(pauses[attempt - 1]!);
  return firstValueFrom(defer(ask).pipe(retry({ count: pauses.length, delay })));
}
