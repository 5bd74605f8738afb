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

/** Another tab may save its last change up to this many milliseconds after the guest left it. */
const saveDelay = 3000;

/** How long a reload may take, in milliseconds. */
const reloadTimeout = 30_000;

/** Takes over changes that other tabs of the browser make to the bag, which all of them share. */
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

  /** Updates the bag when the guest returns to this tab, for as long as this is subscribed to. */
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
   * Reloads the app under the busy screen, because a tap could still save the old bag over the new
   * one.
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
