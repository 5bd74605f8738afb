import { HttpEvent, HttpHandler, HttpInterceptor, HttpRequest } from '@angular/common/http';
import { inject, Injectable } from '@angular/core';
import { Observable } from 'rxjs';
import { StoreHandle } from '../../core/state/root-state';

/**
 * Sends the guest's basket id when a sign-in code is exchanged, so that the user gets the basket.
 */
@Injectable()
export class CognitoBasketInterceptor implements HttpInterceptor {
  private readonly store = inject(StoreHandle);

  intercept(request: HttpRequest<unknown>, next: HttpHandler): Observable<HttpEvent<unknown>> {
    const { basket } = this.store.getValue().appState;
    if (!basket || !request.url.includes('/cognito/authorization')) return next.handle(request);
    return next.handle(request.clone({ setParams: { basketId: basket.id } }));
  }
}
