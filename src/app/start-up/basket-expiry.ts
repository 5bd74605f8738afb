import { DOCUMENT, inject, Injectable } from '@angular/core';
import {
  concatMap,
  EMPTY,
  fromEvent,
  map,
  merge,
  Observable,
  retry,
  skip,
  startWith,
  switchMap,
  tap,
  timer,
} from 'rxjs';
import { ENVIRONMENT } from '../../core/config/environment';
import { lazy } from '../../core/lazy';
import { AppStateSelectors } from '../../core/state/app-state/app-state.selectors';
import { LocalAppStateSelectors } from '../../core/state/local-app-state/local-app-state.selectors';
import { StoreHandle } from '../../core/state/root-state';
import { clock } from '../../core/time/clock';
import { LocalAppStateActions } from '../state/local-app-state-actions';

const minute = 60 * 1000;
const hour = 60 * minute;

/** Clears a basket that nobody has changed for a day, also over restarts of the app. */
@Injectable({ providedIn: 'root' })
export class BasketExpiry {
  private readonly store = inject(StoreHandle);
  private readonly basketActions = lazy(() =>
    import('../../api/store-actions/basket-actions').then((file) => file.BasketActions),
  );
  private readonly localAppStateActions = inject(LocalAppStateActions);
  private readonly period = inject(ENVIRONMENT).basketResetTimeoutHours * hour;

  private readonly returns = fromEvent(inject(DOCUMENT), 'visibilitychange').pipe(
    startWith(undefined),
  );
  private readonly changes = inject(AppStateSelectors).basket.pipe(
    skip(1),
    tap(() => this.localAppStateActions.setBasketLastModifiedTimestamp(clock.now())),
  );
  private readonly expiries = inject(LocalAppStateSelectors).basketLastModifiedTimestamp.pipe(
    // Timers stand still while a phone sleeps.
    switchMap((time) => this.returns.pipe(map(() => time))),
    switchMap((lastModified = 0) => {
      if (!this.store.getValue().appState.basket) return EMPTY;
      return timer(Math.max(0, this.period - (clock.now() - lastModified)));
    }),
    concatMap(async () => {
      (await this.basketActions()).clearBasket();
      this.localAppStateActions.setBasketLastModifiedTimestamp(null);
    }),
    // Without a connection the code that clears it may be missing.
    retry({ delay: minute }),
  );

  /** Watches for as long as it is subscribed to. */
  readonly watch: Observable<void> = merge(this.changes, this.expiries).pipe(map(() => undefined));
}
