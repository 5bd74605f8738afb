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
  takeUntil,
  tap,
  timer,
} from 'rxjs';
import { loadBasketActions } from '../../api/store-actions/lazy-loaders';
import { ENVIRONMENT } from '../../core/config/environment';
import { isHosting } from '../../core/group-order/group-order';
import { lazy } from '../../core/lazy';
import { AppStateSelectors } from '../../core/state/app-state/app-state.selectors';
import { LocalAppStateSelectors } from '../../core/state/local-app-state/local-app-state.selectors';
import { StoreHandle } from '../../core/state/root-state';
import { clock } from '../../core/time/clock';
import { LocalAppStateActions } from '../../shared/state/local-app-state-actions';
import { BagTabSync } from './bag-tab-sync';

const minute = 60 * 1000;
const hour = 60 * minute;

/** Clears a basket that nobody has changed for a day, even if the app was restarted in between. */
@Injectable({ providedIn: 'root' })
export class BasketExpiry {
  private readonly store = inject(StoreHandle);
  private readonly basketActions = lazy(loadBasketActions);
  private readonly localAppStateActions = inject(LocalAppStateActions);
  private readonly period = inject(ENVIRONMENT).basketResetTimeoutHours * hour;

  private readonly bagTabSync = inject(BagTabSync);

  private readonly returns = fromEvent(inject(DOCUMENT), 'visibilitychange').pipe(
    startWith(undefined),
  );
  private readonly changes = inject(AppStateSelectors).basket.pipe(
    skip(1),
    tap(() => this.localAppStateActions.setBasketLastModifiedTimestamp(clock.now())),
  );
  private readonly expiries = inject(LocalAppStateSelectors).basketLastModifiedTimestamp.pipe(
    switchMap((lastModified = 0) =>
      // Timers pause while a phone sleeps, so set a new one when the guest returns.
      this.returns.pipe(
        switchMap(() => this.createTimer(lastModified)),
        // If another tab changes the bag, that tab takes over the timer.
        takeUntil(this.bagTabSync.changedElsewhere),
        map(() => lastModified),
      ),
    ),
    concatMap(async (lastModified) => {
      const basketActions = await this.basketActions();
      const { unansweredPayment } = this.store.getValue().appState;
      // The platform may have deleted the basket already, or turned it into an order without our
      // knowing.
      const isKnown = await basketActions.getBasket(true);
      if (unansweredPayment && !isKnown) return;
      // The response has corrected the clock. The device's own clock may have been days ahead.
      if (this.timeLeft(lastModified) > minute || this.isNeeded()) return;
      basketActions.clearExpiredBasket();
      this.localAppStateActions.setBasketLastModifiedTimestamp(null);
    }),
    // The code that clears the basket may fail to load without a connection.
    retry({ delay: minute }),
  );

  /** Keeps the timer running for as long as this is subscribed to. */
  readonly watch: Observable<void> = merge(this.changes, this.expiries).pipe(map(() => undefined));

  /**
   * Whether more than this bag would be lost: an order that the guest is modifying would stay
   * canceled, and friends would lose their group order. Such a bag stays as long as the platform has
   * it.
   */
  private isNeeded(): boolean {
    const state = this.store.getValue();
    const { basket, hasReopenedOrder } = state.appState;
    return isHosting(state) || (!!hasReopenedOrder && basket?.isEmpty() === false);
  }

  private createTimer(lastModified: number): Observable<unknown> {
    return this.store.getValue().appState.basket ? timer(this.timeLeft(lastModified)) : EMPTY;
  }

  private timeLeft(lastModified: number): number {
    // The device's clock may have been wrong. A negative age could make the timer so long that
    // browsers end it at once.
    const age = Math.max(0, clock.now() - lastModified);
    return Math.max(0, this.period - age);
  }
}
