import { HttpEvent, HttpHandler, HttpInterceptor, HttpRequest } from '@angular/common/http';
import { DOCUMENT, inject, Injectable } from '@angular/core';
import { Observable } from 'rxjs';
import { ENVIRONMENT } from '../../core/config/environment';
import { isForHostOf } from '../url';

/** Sends the bot protection's own cookies in a header of each platform request. */
@Injectable()
export class PerimeterXInterceptor implements HttpInterceptor {
  private readonly environment = inject(ENVIRONMENT);
  private readonly document = inject(DOCUMENT);

  intercept(request: HttpRequest<unknown>, next: HttpHandler): Observable<HttpEvent<unknown>> {
    const { pxEnabled, apiBaseUrl } = this.environment;
    if (!pxEnabled || !isForHostOf(apiBaseUrl, request)) return next.handle(request);
    const cookies = this.getCookies();
    return next.handle(
      request.clone({
        setHeaders: {
          'Content-Type': 'application/json',
          ...(cookies.length && { perimeterX: cookies }),
        },
      }),
    );
  }

  getCookies(): string[] {
    return this.document.cookie.split(';').filter((cookie) => cookie.trim().startsWith('_px'));
  }
}
