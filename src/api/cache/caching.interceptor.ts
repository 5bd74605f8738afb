import {
  HttpEvent,
  HttpHandler,
  HttpInterceptor,
  HttpRequest,
  HttpResponse,
} from '@angular/common/http';
import { inject, Injectable } from '@angular/core';
import { concatMap, finalize, Observable } from 'rxjs';
import { RequestCache } from './request-cache';
import { ResponseCache } from './response-cache';
import { ResponseTransformer } from './response-transformer';
import { Transformer } from './transformer';

/** Returns cached responses if possible, and builds the record of each new response. */
@Injectable()
export class CachingInterceptor implements HttpInterceptor {
  private readonly requestCache = inject(RequestCache);
  private readonly responseCache = inject(ResponseCache);
  private readonly responseTransformer = inject(ResponseTransformer);
  private readonly transformer = inject(Transformer);

  intercept(request: HttpRequest<unknown>, next: HttpHandler): Observable<HttpEvent<unknown>> {
    this.requestCache.dropStale(request);
    return (
      this.requestCache.get(request) ??
      this.requestCache.set(request, this.sendRequest(request, next))
    );
  }

  sendRequest(request: HttpRequest<unknown>, next: HttpHandler): Observable<HttpEvent<unknown>> {
    return next.handle(request).pipe(
      finalize(() => {
        // Responses that arrived while the change was pending may be out of date.
        if (request.method !== 'GET') this.requestCache.dropStale(request);
      }),
      concatMap(async (event) =>
        event instanceof HttpResponse ? await this.withRecord(event, request) : event,
      ),
    );
  }

  private async withRecord(
    httpResponse: HttpResponse<unknown>,
    request: HttpRequest<unknown>,
  ): Promise<HttpResponse<unknown>> {
    const response = this.responseTransformer.transform(httpResponse, request);
    this.responseCache.set(response, await this.transformer.transform(response.body, request));
    return response;
  }
}
