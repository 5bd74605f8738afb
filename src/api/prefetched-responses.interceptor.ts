import {
  HttpEvent,
  HttpHandler,
  HttpInterceptor,
  HttpRequest,
  HttpResponse,
} from '@angular/common/http';
import { Injectable } from '@angular/core';
import { from, Observable, of, switchMap } from 'rxjs';
import { takePrefetchedResponse } from './prefetched-responses';

/**
 * Returns responses that were prefetched before the app ran. If a prefetch failed, sends the
 * request.
 */
@Injectable()
export class PrefetchedResponsesInterceptor implements HttpInterceptor {
  intercept(request: HttpRequest<unknown>, next: HttpHandler): Observable<HttpEvent<unknown>> {
    const { method, headers, urlWithParams: url } = request;
    const early = method === 'GET' && !headers.has('Authorization') && takePrefetchedResponse(url);
    if (!early) return next.handle(request);
    return from(early).pipe(
      switchMap((body) => (body ? of(new HttpResponse({ body, url })) : next.handle(request))),
    );
  }
}
