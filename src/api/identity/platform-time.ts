import { HttpEvent, HttpRequest, HttpResponse } from '@angular/common/http';
import { Injectable } from '@angular/core';
import { clock } from '../../core/time/clock';
import { AuthToken } from '../../core/user/auth-token';

/** Judges tokens by the clock that they were made by: many a device's own is minutes or hours off. */
@Injectable({ providedIn: 'root' })
export class PlatformTime {
  /** How far the platform's clock is ahead of ours, in milliseconds. */
  private ahead = 0;

  /** Whether a token has to be renewed before it is used: it ends within a minute. */
  expiresSoon({ expiresAt }: Pick<AuthToken, 'expiresAt'>): boolean {
    return clock.now() + this.ahead + 60_000 >= expiresAt;
  }

  learnFrom(event: HttpEvent<unknown>, { method }: HttpRequest<unknown>): void {
    // What is only read can come out of a cache, with the date of back then.
    if (!(event instanceof HttpResponse) || method === 'GET') return;
    const date = Date.parse(event.headers.get('Date') ?? '');
    if (date) this.ahead = date - clock.now();
  }
}
