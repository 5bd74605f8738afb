import {
  HttpContextToken,
  HttpErrorResponse,
  HttpEvent,
  HttpHandler,
  HttpInterceptor,
  HttpRequest,
  HttpResponse,
} from '@angular/common/http';
import { Injectable } from '@angular/core';
import { Observable, tap, throwError, timeout } from 'rxjs';

/** For how many seconds an answer is waited for. */
export const REQUEST_TIMEOUT = new HttpContextToken(() => 30);

/** Where the guest is better off with a second try, or without an answer, than with a long wait. */
export const SHORT_TIMEOUT = 8;

/** For how many seconds a flow waits for a server that has stopped responding, with all its requests. */
const longestSilence = 35;

/**
 * A request that is sent within these seconds after a timeout belongs to the same flow. A guest who tries
 * again has to read the message first.
 */
const pauseInFlow = 3;

/**
 * Ends what is never answered, in the way of a lost connection: others may wait for their turn. A flow
 * whose requests time out one after the other ends early, because its further requests fail at once.
 */
@Injectable()
export class RequestTimeoutInterceptor implements HttpInterceptor {
  private lastResponse = -Infinity;
  /** When a flow sent the first request without a response, and when its last one timed out. */
  private silence = { start: 0, timeout: -Infinity };

  intercept(request: HttpRequest<unknown>, next: HttpHandler): Observable<HttpEvent<unknown>> {
    const { url, context } = request;
    const sent = now();
    const isSilent = this.silence.timeout > this.lastResponse;
    const start = isSilent && sent < this.silence.timeout + pauseInFlow ? this.silence.start : sent;
    const seconds = Math.min(context.get(REQUEST_TIMEOUT), start + longestSilence - sent);
    const error = new ProgressEvent('timeout');
    const fail = () => throwError(() => new HttpErrorResponse({ status: 0, url, error }));
    if (seconds <= 0) return fail();

    const noteResponse = () => (this.lastResponse = now());
    return next.handle(request).pipe(
      tap({
        next: (event) => event instanceof HttpResponse && noteResponse(),
        error: ({ status }: HttpErrorResponse) => status && noteResponse(),
      }),
      timeout({
        each: seconds * 1000,
        with: () => {
          // While others get responses, only this request was lost.
          if (this.lastResponse < sent) this.silence = { start, timeout: now() };
          return fail();
        },
      }),
    );
  }
}

/** In seconds. */
function now(): number {
  return performance.now() / 1000;
}
