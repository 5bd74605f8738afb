import { HttpEvent, HttpHandler, HttpInterceptor, HttpRequest } from '@angular/common/http';
import { inject, Injectable } from '@angular/core';
import { from, Observable, switchMap } from 'rxjs';
import { ENVIRONMENT } from '../../core/config/environment';
import { lazy } from '../../core/lazy';

/** Sends the phone app's requests with the phone's own HTTP. Later interceptors don't see them. */
@Injectable()
export class NativeHttpInterceptor implements HttpInterceptor {
  private readonly environment = inject(ENVIRONMENT);
  private readonly nativeHttp = lazy(() =>
    import('./native-http').then(({ NativeHttp }) => NativeHttp),
  );

  intercept(request: HttpRequest<unknown>, next: HttpHandler): Observable<HttpEvent<unknown>> {
    const { isMobileApp, enableNativeHTTP } = this.environment;
    if (!isMobileApp || !enableNativeHTTP) return next.handle(request);
    return from(this.nativeHttp()).pipe(switchMap((http) => http.send(request)));
  }
}
