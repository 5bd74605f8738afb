import { HttpEvent, HttpHandler, HttpInterceptor, HttpRequest } from '@angular/common/http';
import { inject, Injectable } from '@angular/core';
import { from, Observable, switchMap } from 'rxjs';
import { ENVIRONMENT } from '../../core/config/environment';
import { lazy } from '../../core/lazy';

/** On the phone requests leave through its own HTTP; the chain ends here then. */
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
