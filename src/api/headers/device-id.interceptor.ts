import { HttpEvent, HttpHandler, HttpInterceptor, HttpRequest } from '@angular/common/http';
import { inject, Injectable } from '@angular/core';
import { from, map, Observable, switchMap } from 'rxjs';
import { NativeDevice } from '../../core/device/native-device';

/** Adds the phone's id to every request of the phone app. */
@Injectable()
export class DeviceIdInterceptor implements HttpInterceptor {
  private readonly device = inject(NativeDevice);

  intercept(request: HttpRequest<unknown>, next: HttpHandler): Observable<HttpEvent<unknown>> {
    if (!this.device.isNative) return next.handle(request);
    const id = this.device.getId().catch(() => undefined);
    return from(id).pipe(
      map((id) => (id ? request.clone({ setHeaders: { 'X-Device-Id': id } }) : request)),
      switchMap((named) => next.handle(named)),
    );
  }
}
