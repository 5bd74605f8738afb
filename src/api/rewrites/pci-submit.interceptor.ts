import { HttpEvent, HttpHandler, HttpInterceptor, HttpRequest } from '@angular/common/http';
import { inject, Injectable } from '@angular/core';
import { Observable } from 'rxjs';
import { ENVIRONMENT } from '../../core/config/environment';

/** Sends card payments directly to the ordering API if the card proxy is turned off. */
@Injectable()
export class PciSubmitInterceptor implements HttpInterceptor {
  private readonly environment = inject(ENVIRONMENT);

  intercept(request: HttpRequest<unknown>, next: HttpHandler): Observable<HttpEvent<unknown>> {
    if (!this.environment.disablePciProxyEndpoints || !request.url.includes('/pci/submit/')) {
      return next.handle(request);
    }
    const url = `${request.url.replace('pci/submit', 'olo/baskets')}/submit`;
    return next.handle(request.clone({ url }));
  }
}
