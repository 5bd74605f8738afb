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

/** The request timeout in seconds. */
export const REQUEST_TIMEOUT = new HttpContextToken(() => 30);

/** A timeout for requests where guests prefer a quick retry, or no response, to a long wait. */
export const SHORT_TIMEOUT = 8;

/**
 * How many seconds all requests of a flow together wait for a server that has stopped responding.
 */
const maxOutage = 35;

/**
 * A request this many seconds after a timeout belongs to the same flow. Guests need longer to read
 * the error and try again.
 */
const pauseInFlow = 1;

/**
 * Fails if there is no response in time, as if the connection was lost. Otherwise, requests that
 * wait in a queue would never be sent. If the requests of a flow time out one after the other, the
 * next ones fail at once, so the flow ends early.
 */
@Injectable()
export class RequestTimeoutInterceptor implements HttpInterceptor {
  private lastResponse = -Infinity;
  /** When a flow sent the first request without a response, and when its last one timed out. */
  private outage = { start: 0, timeout: -Infinity };

  intercept(request: HttpRequest<unknown>, next: HttpHandler): Observable<HttpEvent<unknown>> {
    const { url, context } = request;
    const sent = now();
    const isSameFlow =
      this.outage.timeout > this.lastResponse && sent < this.outage.timeout + pauseInFlow;
    const start = isSameFlow ? this.outage.start : sent;
    const seconds = Math.min(context.get(REQUEST_TIMEOUT), start + maxOutage - sent);
    const error = new ProgressEvent('timeout');
    const fail = () => throwError(() => new HttpErrorResponse({ status: 0, url, error }));
    if (seconds <= 0) return fail();

    const recordResponse = () => (this.lastResponse = now());
    return next.handle(request).pipe(
      tap({
        next: (event) => event instanceof HttpResponse && recordResponse(),
        error: ({ status }: HttpErrorResponse) => status && recordResponse(),
      }),
      timeout({
        each: seconds * 1000,
        with: () => {
          // If other requests got responses meanwhile, the server is up and only this one was lost.
          if (this.lastResponse < sent) this.outage = { start, timeout: now() };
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
