import { HttpEvent, HttpHandler, HttpInterceptor, HttpRequest } from '@angular/common/http';
import { inject, Injectable } from '@angular/core';
import { Observable } from 'rxjs';
import { NativeDevice } from '../../core/device/native-device';

/** Adds a header that says whether a request comes from the web site, the kiosk or a phone. */
@Injectable()
export class PlatformHeaderInterceptor implements HttpInterceptor {
  private readonly device = inject(NativeDevice);

  intercept(request: HttpRequest<unknown>, next: HttpHandler): Observable<HttpEvent<unknown>> {
    const setHeaders = { 'cuvel-platform': this.device.platformName };
    return next.handle(request.clone({ setHeaders }));
  }
}
