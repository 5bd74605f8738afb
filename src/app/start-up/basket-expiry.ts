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
import { lazy } from '../../core/lazy';
import { AppStateSelectors } from '../../core/state/app-state/app-state.selectors';
import { LocalAppStateSelectors } from '../../core/state/local-app-state/local-app-state.selectors';
import { StoreHandle } from '../../core/state/root-state';
import { clock } from '../../core/time/clock';
import { LocalAppStateActions } from '../../shared/state/local-app-state-actions';
import { BagTabSync } from './bag-tab-sync';

const minute = 60 * 1000;
const hour = 60 * minute;

/** Clears a basket that nobody has changed for a day, also over restarts of the app. */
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
      // Timers stand still while a phone sleeps.
      this.returns.pipe(
        switchMap(() => this.endOf(lastModified)),
        // Another tab that has changed the bag since then watches it from there on.
        takeUntil(this.bagTabSync.changedElsewhere),
        map(() => lastModified),
      ),
    ),
    concatMap(async (lastModified) => {
      const basketActions = await this.basketActions();
      const { unansweredPayment } = this.store.getValue().appState;
      // The platform may have ended it before us, or have made an order of it that nobody has heard of.
      const isKnown = await basketActions.getBasket(true);
      if (unansweredPayment && !isKnown) return;
      // The answer has set the clock, and the device's own may have been days ahead.
      if (this.timeLeft(lastModified) > minute) return;
      basketActions.expire();
      this.localAppStateActions.setBasketLastModifiedTimestamp(null);
    }),
    // Without a connection the code that clears it may be missing.
    retry({ delay: minute }),
  );

  /** Watches for as long as it is subscribed to. */
  readonly watch: Observable<void> = merge(this.changes, this.expiries).pipe(map(() => undefined));

  private endOf(lastModified: number): Observable<unknown> {
    return this.store.getValue().appState.basket ? timer(this.timeLeft(lastModified)) : EMPTY;
  }

  private timeLeft(lastModified: number): number {
    // The device's clock may have been wrong back then, and a timer of a month ends at once.
    const age = Math.max(0, clock.now() - lastModified);
    return Math.max(0, this.period - age);
  }
}
