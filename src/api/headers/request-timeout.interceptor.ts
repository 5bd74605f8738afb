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

/** For how many seconds an answer is waited for. */
export const REQUEST_TIMEOUT = new HttpContextToken(() => 30);

/** Where the guest is better off with a second try, or without an answer, than with a long wait. */
export const SHORT_TIMEOUT = 8;

/** Ends what is never answered, in the way of a lost connection: others may wait for their turn. */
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
