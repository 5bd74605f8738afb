import {
  HttpEvent,
  HttpEventType,
  HttpHandler,
  HttpInterceptor,
  HttpRequest,
  HttpResponse,
} from '@angular/common/http';
import { Injectable } from '@angular/core';
import { catchError, filter, NEVER, Observable, race, switchMap, timer } from 'rxjs';
import { isReusable } from './cache/request-cache';

/** Seconds without a response after which a read is sent again. */
const retryAfter = [5, 15];

/**
 * Sends a read again if its response is slow, because a request can get lost on a bad connection. The
 * first response wins, so callers never have to send a second request themselves.
 */
@Injectable()
export class RetrySlowReadsInterceptor implements HttpInterceptor {
  intercept(request: HttpRequest<unknown>, next: HttpHandler): Observable<HttpEvent<unknown>> {
    // Other GETs can have effects: some redeem a code that works only once.
    if (request.method !== 'GET' || !isReusable(request)) return next.handle(request);

    // With progress events, a long download wins as soon as it begins, and isn't started twice.
    const response = next
      .handle(request.clone({ reportProgress: true }))
      .pipe(filter(({ type }) => type !== HttpEventType.Sent));
    const retries = retryAfter.map((seconds) =>
      timer(seconds * 1000).pipe(
        switchMap(() => response),
        // The first request may still succeed.
        catchError(() => NEVER),
      ),
    );
    return race(response, ...retries).pipe(filter((event) => event instanceof HttpResponse));
  }
}
