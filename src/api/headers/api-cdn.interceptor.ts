import { HttpEvent, HttpHandler, HttpInterceptor, HttpRequest } from '@angular/common/http';
import { DOCUMENT, inject, Injectable } from '@angular/core';
import { Observable } from 'rxjs';
import { ENVIRONMENT } from '../../core/config/environment';
import { isForHostOf, fullUrl } from '../url';

/** Sends requests through the content delivery network in front of the platform server. */
@Injectable()
export class ApiCdnInterceptor implements HttpInterceptor {
  private readonly environment = inject(ENVIRONMENT);
  private readonly page = inject(DOCUMENT).location;

  intercept(request: HttpRequest<unknown>, next: HttpHandler): Observable<HttpEvent<unknown>> {
    const { enableApiCdn, apiBaseUrl, apiClientId } = this.environment;
    if (!enableApiCdn || !isForHostOf(apiBaseUrl, request)) return next.handle(request);
    return next.handle(
      request.clone({
        url: this.goesToOwnOrigin()
          ? request.url.replace(fullUrl(request.url).origin, this.page.origin)
          : request.url,
        setHeaders: {
          clientid: apiClientId,
          'x-cuvel-api': '1',
          'Content-Type': 'application/json',
        },
      }),
    );
  }

  private goesToOwnOrigin(): boolean {
    const { isMobileApp, switchApiHostToHostDomainForWeb } = this.environment;
    return (
      !isMobileApp && switchApiHostToHostDomainForWeb && !this.page.origin.includes('localhost')
    );
  }
}
