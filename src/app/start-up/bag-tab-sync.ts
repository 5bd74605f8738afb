import { inject, Injectable } from '@angular/core';
import { Router } from '@angular/router';
import {
  concatMap,
  filter,
  fromEvent,
  ignoreElements,
  merge,
  Observable,
  share,
  shareReplay,
  switchMap,
  take,
} from 'rxjs';
import { loadBasketActions } from '../../api/store-actions/lazy-loaders';
import { lazy } from '../../core/lazy';
import { isOrderOf } from '../../core/order/last-session-order';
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

  readonly changedElsewhere = fromEvent<StorageEvent>(window, 'storage').pipe(
    filter(changesBag),
    share(),
  );

  private readonly returns = merge(
    fromEvent(window, 'focus'),
    fromEvent(document, 'visibilitychange'),
  ).pipe(shareReplay({ bufferSize: 1, windowTime: saveDelay, refCount: true }));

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
    const { basket, lastSessionOrder } = this.store.getValue().appState;
    if (savedBasket()?.id === basket?.id) {
      if (basket) await (await this.basketActions()).getBasket(true);
      return;
    }
    // If the guest paid in another tab, checkout leads to the confirmation instead of an empty bag.
    const isPaid = isOrderOf(basket, lastSessionOrder) && this.router.url === '/order/checkout';
    // With another bag, the restaurant, the user and the last order may differ, too. So reload the
    // app.
    await this.reloadApp(() =>
      isPaid ? location.replace('/order/confirmation') : location.reload(),
    );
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
