import {
  HttpEvent,
  HttpHandler,
  HttpInterceptor,
  HttpRequest,
  HttpResponse,
} from '@angular/common/http';
import { inject, Injectable } from '@angular/core';
import { Observable, of, tap } from 'rxjs';
import { SignalsService } from '../../core/signals/signals.service';
import { StoreHandle } from '../../core/state/root-state';

/** What this brand adds to single requests: the restaurant, a lock on sign-outs. */
@Injectable()
export class AppRequestInterceptor implements HttpInterceptor {
  private readonly store = inject(StoreHandle);
  private readonly signalsService = inject(SignalsService);

  intercept(request: HttpRequest<unknown>, next: HttpHandler): Observable<HttpEvent<unknown>> {
    const { url } = request;
    if (url.endsWith('/modifiers')) return this.loadModifiers(request, next);
    if (url.endsWith('/logout') && !this.signalsService.allowLogouts()) return of(blocked());
    return next.handle(request);
  }

  private loadModifiers(
    request: HttpRequest<unknown>,
    next: HttpHandler,
  ): Observable<HttpEvent<unknown>> {
    const restaurant = this.store.getValue().appState.selectedLocation;
    const [, productId] = /products\/(\d+)\/modifiers$/.exec(request.url) ?? [];
    return next
      .handle(
        restaurant
          ? request.clone({ setParams: { restaurant_id: String(restaurant.id) } })
          : request,
      )
      .pipe(
        tap((event) => {
          if (!(event instanceof HttpResponse) || !productId) return;
          const body = event.body as { cuvel?: { other_ingredients?: [] } } | null;
          this.signalsService.setOtherIngredients({
            productId,
            na_info: body?.cuvel?.other_ingredients,
          });
        }),
      );
  }
}

/** Looks like an answer, so that the sign-out on this device goes on. */
function blocked(): HttpResponse<unknown> {
  console.trace('Blocking calls to Logout api endpoint!');
  return new HttpResponse({
    status: 405,
    body: { message: 'Logout api request blocked by Olo interceptor' },
  });
}
