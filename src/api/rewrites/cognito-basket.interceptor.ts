import { HttpEvent, HttpHandler, HttpInterceptor, HttpRequest } from '@angular/common/http';
import { inject, Injectable } from '@angular/core';
import { Observable } from 'rxjs';
import { StoreHandle } from '../../core/state/root-state';

/** Tells the exchange of a sign-in code which basket the guest brings along. */
@Injectable()
export class CognitoBasketInterceptor implements HttpInterceptor {
  private readonly store = inject(StoreHandle);

  intercept(request: HttpRequest<unknown>, next: HttpHandler): Observable<HttpEvent<unknown>> {
    const { basket } = this.store.getValue().appState;
    if (!basket || !request.url.includes('/cognito/authorization')) return next.handle(request);
    return next.handle(request.clone({ setParams: { basketId: basket.id } }));
  }
}
