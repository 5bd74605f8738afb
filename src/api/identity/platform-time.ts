import { HttpEvent, HttpRequest, HttpResponse } from '@angular/common/http';
import { readStored, writeStored } from '../../core/browser-storage';
import { clock } from '../../core/time/clock';
import { refreshTimeSignals } from '../../core/time/present';
import { AuthToken } from '../../core/user/auth-token';

/** In milliseconds: how far the two clocks may be apart. */
const tolerance = 30_000;

const key = 'cv_platform_time';

/**
 * Sets the app's clock by the platform's. Many a device's own is hours off: its tokens would seem to
 * have ended, and the restaurant to be closed.
 */
export function learnTime(event: HttpEvent<unknown>, request: HttpRequest<unknown>): void {
  if (!(event instanceof HttpResponse)) return;
  const now = Date.parse(event.headers.get('Date') ?? '');
  if (!isAnsweredNow(event, now, request) || Math.abs(now - clock.now()) <= tolerance) return;
  clock.correct(now);
  refreshTimeSignals();
}

/**
 * An answer can come out of a cache, with the date of back then. The caches on its way tell its age,
 * and the browser's own has nothing newer than what was heard before.
 */
function isAnsweredNow(
  { headers }: HttpResponse<unknown>,
  now: number,
  { method }: HttpRequest<unknown>,
): boolean {
  if (!now || Number(headers.get('Age'))) return false;
  const isNew = now - Number(readStored('localStorage', key)) > tolerance;
  if (isNew) writeStored('localStorage', key, `${now}`);
  return isNew || method !== 'GET';
}

/** Whether a token has to be renewed before it is used: it ends within a minute. */
export function expiresSoon({ expiresAt }: Pick<AuthToken, 'expiresAt'>): boolean {
  return clock.now() + 60_000 >= expiresAt;
}
