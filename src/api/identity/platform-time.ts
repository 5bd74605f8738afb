import { HttpEvent, HttpRequest, HttpResponse } from '@angular/common/http';
import { clock } from '../../core/time/clock';
import { AuthToken } from '../../core/user/auth-token';

/** In milliseconds: how far the two clocks may be apart. */
const tolerance = 30_000;

/**
 * Sets the app's clock by the platform's. Many a device's own is hours off: its tokens would seem to
 * have ended, and the restaurant to be closed.
 */
export function learnTime(event: HttpEvent<unknown>, request: HttpRequest<unknown>): void {
  if (!(event instanceof HttpResponse) || !isAnsweredNow(request)) return;
  const now = Date.parse(event.headers.get('Date') ?? '');
  if (Math.abs(now - clock.now()) > tolerance) clock.correct(now);
}

/** What many read can come out of a cache, with the date of back then. */
function isAnsweredNow({ method, url }: HttpRequest<unknown>): boolean {
  return method !== 'GET' || url.includes('/baskets/');
}

/** Whether a token has to be renewed before it is used: it ends within a minute. */
export function expiresSoon({ expiresAt }: Pick<AuthToken, 'expiresAt'>): boolean {
  return clock.now() + 60_000 >= expiresAt;
}
