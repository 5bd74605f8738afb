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

/** In milliseconds: what the guest did in the tab that they left may be written after they are here. */
const lateness = 3000;

/** How long the new page may take, in milliseconds. */
const patience = 30_000;

/** The tabs of a browser share one bag: what another has done with it holds here, too. */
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
  ).pipe(shareReplay({ bufferSize: 1, windowTime: lateness, refCount: true }));

  /** Catches up when the guest is back in this tab, for as long as it is subscribed to. */
  readonly watch: Observable<void> = merge(
    this.returns.pipe(ignoreElements()),
    this.changedElsewhere.pipe(
      switchMap(() =>
        this.returns.pipe(
          filter(() => !document.hidden),
          take(1),
        ),
      ),
      concatMap(() => this.catchUp().catch(() => undefined)),
    ),
  );

  private async catchUp(): Promise<void> {
    await prepareSavedState();
    this.store.dispatch(catchUpWithTabs());
    const { basket, lastSessionOrder } = this.store.getValue().appState;
    if (savedBasket()?.id === basket?.id) {
      if (basket) await (await this.basketActions()).getBasket(true);
      return;
    }
    // A guest who was about to pay for the bag here finds the order, not an empty bag.
    const isPaid = isOrderOf(basket, lastSessionOrder) && this.router.url === '/order/checkout';
    // With another bag, the restaurant, the guest or the last order may be others as well.
    await this.startAgain(() =>
      isPaid ? location.replace('/order/confirmation') : location.reload(),
    );
  }

  /** Until the new page is there, a tap would go on with the old bag and save it over the new one. */
  private async startAgain(load: () => void): Promise<void> {
    load();
    await this.busyScreen.showDuring(() => new Promise((resolve) => setTimeout(resolve, patience)));
    await this.overlays.ask({
      title: 'Error.something_wrong',
      description: 'Error.page_not_loaded',
      okButtonText: 'Common.Labels.try_again',
      showXCloseBtn: false,
      dismissible: false,
    });
    await this.startAgain(load);
  }
}
