import {
  HttpEvent,
  HttpHandler,
  HttpInterceptor,
  HttpRequest,
  HttpResponse,
} from '@angular/common/http';
import { Injectable } from '@angular/core';
import { defer, Observable } from 'rxjs';

/**
 * Sends requests that must complete even if the page is closed, which only `fetch` can do. Returns
 * no body, because the page may be closed before it arrives.
 */
@Injectable()
export class KeepaliveInterceptor implements HttpInterceptor {
  intercept(request: HttpRequest<unknown>, next: HttpHandler): Observable<HttpEvent<unknown>> {
    return request.keepalive ? defer(() => send(request)) : next.handle(request);
  }
}

async function send(request: HttpRequest<unknown>): Promise<HttpResponse<unknown>> {
  const { method, urlWithParams, headers, withCredentials } = request;
  const { status } = await fetch(urlWithParams, {
    method,
    headers: headers.keys().map((name): [string, string] => [name, headers.get(name)!]),
    body: request.serializeBody(),
    credentials: withCredentials ? 'include' : 'same-origin',
    keepalive: true,
  });
  return new HttpResponse({ status });
}
