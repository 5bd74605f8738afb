import { inject, Injectable } from '@angular/core';
import { Router } from '@angular/router';
import {
  concatMap,
  delay,
  filter,
  firstValueFrom,
  fromEvent,
  ignoreElements,
  map,
  merge,
  Observable,
  share,
  shareReplay,
  skip,
  startWith,
  switchMap,
  take,
} from 'rxjs';
import { loadBasketActions } from '../../api/store-actions/lazy-loaders';
import type { Basket } from '../../core/basket/basket';
import { lazy } from '../../core/lazy';
import { isOrderOf } from '../../core/order/last-session-order';
import { setOrderTime } from '../../core/state/local-app-state/local-app-state.actions';
import { LocalAppStateSelectors } from '../../core/state/local-app-state/local-app-state.selectors';
import { catchUpWithTabs } from '../../core/state/persistence/persist-store';
import {
  changesBag,
  prepareSavedState,
  savedBasket,
} from '../../core/state/persistence/saved-state';
import { StoreHandle } from '../../core/state/root-state';
import { BusyScreen } from '../../shared/busy/busy-screen';
import { OverlayService } from '../../shared/overlays/overlay.service';

/** After the guest leaves a tab, it can take this many milliseconds to save its last change. */
const saveDelay = 3000;

/** How long a reload may take, in milliseconds. */
const reloadTimeout = 30_000;

/** Updates the bag after the guest has changed it in another tab of the browser. */
@Injectable({ providedIn: 'root' })
export class BagTabSync {
  private readonly store = inject(StoreHandle);
  private readonly router = inject(Router);
  private readonly busyScreen = inject(BusyScreen);
  private readonly overlays = inject(OverlayService);
  private readonly basketActions = lazy(loadBasketActions);
  private readonly isBusy = inject(LocalAppStateSelectors).loading;

  readonly changedElsewhere = fromEvent<StorageEvent>(window, 'storage').pipe(
    filter(changesBag),
    share(),
  );

  /** Leaving a frame, such as a card field, also sends `focus` to the window. That's no return. */
  private readonly windowFocus = fromEvent(window, 'blur').pipe(
    // Firefox focuses the frame after this event.
    delay(0),
    map(() => document.activeElement instanceof HTMLIFrameElement),
    startWith(false),
    switchMap((isInFrame) => fromEvent(window, 'focus').pipe(skip(isInFrame ? 1 : 0))),
  );

  private readonly returns = merge(this.windowFocus, fromEvent(document, 'visibilitychange')).pipe(
    shareReplay({ bufferSize: 1, windowTime: saveDelay, refCount: true }),
  );

  /** While subscribed to, updates the bag when the guest returns to this tab. */
  readonly watch: Observable<void> = merge(
    this.returns.pipe(ignoreElements()),
    this.changedElsewhere.pipe(
      switchMap(() =>
        this.returns.pipe(
          filter(() => !document.hidden),
          take(1),
        ),
      ),
      concatMap(() => this.updateBag().catch(() => undefined)),
    ),
  );

  private async updateBag(): Promise<void> {
    await prepareSavedState();
    this.store.dispatch(catchUpWithTabs());
    const {
      appState: { basket, lastSessionOrder },
      localAppState: { loading: isBusy },
    } = this.store.getValue();
    const isSameBag = savedBasket()?.id === basket?.id;
    const isAtCheckout = this.router.url === '/order/checkout';
    const isPaidElsewhere = !isSameBag && isAtCheckout && isOrderOf(basket, lastSessionOrder);
    if (isPaidElsewhere) {
      // A reload would show an empty bag.
      await this.reloadApp(() => location.replace('/order/confirmation'));
    } else if (isAtCheckout && isBusy) {
      // This tab may be paying. It then replaces the bag and opens the confirmation, so compare the
      // bags again afterwards.
      await firstValueFrom(this.isBusy.pipe(filter((isBusy) => !isBusy)));
      await this.updateBag();
    } else if (!isSameBag) {
      // With another bag, the restaurant, the user and the last order may differ, too. So reload the
      // app.
      await this.reloadApp(() => location.reload());
    } else if (basket) {
      const update = await (await this.basketActions()).getBasket(true);
      if (update?.payload) this.adoptTime(basket, update.payload);
    }
  }

  /**
   * Adopts an order time chosen in another tab. Otherwise, this tab's own time would return with the
   * next restaurant.
   */
  private adoptTime({ timewanted: before }: Basket, { timewanted: now }: Basket): void {
    if (before?.valueOf() !== now?.valueOf()) this.store.dispatch(setOrderTime(now ?? 'ASAP'));
  }

  /**
   * Reloads the app. Until then, the busy screen blocks taps, which could save the old bag over the
   * new one.
   */
  private async reloadApp(load: () => void): Promise<void> {
    load();
    await this.busyScreen.showDuring(
      () => new Promise((resolve) => setTimeout(resolve, reloadTimeout)),
    );
    await this.overlays.confirm({
      title: 'Error.something_wrong',
      description: 'Error.page_not_loaded',
      okButtonText: 'Common.Labels.try_again',
      showXCloseBtn: false,
      dismissible: false,
    });
    await this.reloadApp(load);
  }
}
