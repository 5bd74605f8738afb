import { HttpEvent, HttpRequest, HttpResponse } from '@angular/common/http';
import { readStored, writeStored } from '../../core/browser-storage';
import { clock } from '../../core/time/clock';
import { refreshTimeSignals } from '../../core/time/present';
import { AuthToken } from '../../core/user/auth-token';

/** How far the two clocks may differ, in milliseconds. */
const tolerance = 30_000;

const key = 'cv_platform_time';

/**
 * Sets the app's clock to the platform's time. Many devices are hours off: their tokens would seem
 * to have expired, and restaurants to be closed.
 */
export function syncClock(event: HttpEvent<unknown>, request: HttpRequest<unknown>): void {
  if (!(event instanceof HttpResponse)) return;
  const now = Date.parse(event.headers.get('Date') ?? '');
  if (!isFresh(event, now, request) || Math.abs(now - clock.now()) <= tolerance) return;
  clock.correct(now);
  refreshTimeSignals();
}

/**
 * Returns whether a response was created just now, because a cached one has an old date. Caches on
 * the network add an `Age` header. The browser's own cache has nothing newer than the last date we
 * saw.
 */
function isFresh(
  { headers }: HttpResponse<unknown>,
  now: number,
  { method }: HttpRequest<unknown>,
): boolean {
  if (!now || Number(headers.get('Age'))) return false;
  const isNew = now - Number(readStored('localStorage', key)) > tolerance;
  if (isNew) writeStored('localStorage', key, `${now}`);
  return isNew || method !== 'GET';
}

/**
 * Returns whether a token has to be refreshed before it's used, because it expires within a minute.
 */
export function expiresSoon({ expiresAt }: Pick<AuthToken, 'expiresAt'>): boolean {
  return clock.now() + 60_000 >= expiresAt;
}
