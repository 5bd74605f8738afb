import { HttpEvent, HttpHandler, HttpInterceptor, HttpRequest } from '@angular/common/http';
import { DOCUMENT, inject, Injectable } from '@angular/core';
import { Observable } from 'rxjs';
import { ENVIRONMENT } from '../../core/config/environment';
import { isForHostOf } from '../url';

/** Sends cookies with requests to the page's own host. */
@Injectable()
export class CredentialsInterceptor implements HttpInterceptor {
  private readonly environment = inject(ENVIRONMENT);
  private readonly page = inject(DOCUMENT).location;

  intercept(request: HttpRequest<unknown>, next: HttpHandler): Observable<HttpEvent<unknown>> {
    const { isMobileApp, sendXhrWithCredentials } = this.environment;
    const withCredentials =
      !isMobileApp && sendXhrWithCredentials && isForHostOf(this.page.href, request);
    return next.handle(withCredentials ? request.clone({ withCredentials }) : request);
  }
}
