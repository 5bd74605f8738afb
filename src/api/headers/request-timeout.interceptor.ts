import {
  HttpContextToken,
  HttpErrorResponse,
  HttpEvent,
  HttpHandler,
  HttpInterceptor,
  HttpRequest,
} from '@angular/common/http';
import { Injectable } from '@angular/core';
import { Observable, throwError, timeout } from 'rxjs';

/** The request timeout in seconds. */
export const REQUEST_TIMEOUT = new HttpContextToken(() => 30);

/** A timeout for requests where guests prefer a quick retry, or no response, to a long wait. */
export const SHORT_TIMEOUT = 8;

/**
 * Fails if there is no response in time, as if the connection was lost. Otherwise, requests that
 * wait in a queue would never be sent.
 */
@Injectable()
export class RequestTimeoutInterceptor implements HttpInterceptor {
  intercept(request: HttpRequest<unknown>, next: HttpHandler): Observable<HttpEvent<unknown>> {
    const { url, context } = request;
    const error = new ProgressEvent('timeout');
    return next.handle(request).pipe(
      timeout({
        each: context.get(REQUEST_TIMEOUT) * 1000,
        with: () => throwError(() => new HttpErrorResponse({ status: 0, url, error })),
      }),
    );
  }
}
