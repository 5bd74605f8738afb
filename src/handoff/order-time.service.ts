import { inject, Injectable } from '@angular/core';
import { readFailure } from '../api/failure';
import { BasketSettingsActions } from '../api/store-actions/basket-settings-actions';
import { StoreHandle } from '../core/state/root-state';
import { dayjs, Dayjs } from '../core/time/dayjs';
import { offsetOf } from '../core/time/restaurant-time';
import { BusyScreen } from '../shared/busy/busy-screen';
import { LocalAppStateActions } from '../shared/state/local-app-state-actions';
import { AvailabilityService } from './availability.service';
import { SharedComponentService } from './shared-component.service';

export type OrderTime = Dayjs | 'ASAP';

/** Saves the order time in the basket, and remembers the guest's choice for the next basket. */
@Injectable({ providedIn: 'root' })
export class OrderTimeService {
  private readonly store = inject(StoreHandle);
  private readonly basketSettings = inject(BasketSettingsActions);
  private readonly availability = inject(AvailabilityService);
  private readonly localAppStateActions = inject(LocalAppStateActions);
  private readonly sharedComponentService = inject(SharedComponentService);
  private readonly busyScreen = inject(BusyScreen);
  private restoredFor?: string;

  /**
   * Saves the time and remembers it. Returns false if the guest keeps the old time, because products
   * aren't available at the new one. If the platform rejects it, throws the platform's message.
   */
  async save(time: OrderTime): Promise<boolean> {
    const timewanted = time === 'ASAP' ? null : time;
    const isSaved = await this.availability.changeOrder({ timewanted }, () =>
      this.saveInBasket(time),
    );
    if (isSaved) this.localAppStateActions.setOrderTime(time);
    return isSaved;
  }

  async saveInBasket(time: OrderTime): Promise<void> {
    if (time === 'ASAP') return this.basketSettings.setAsap();
    const { basket } = this.store.getValue().appState;
    return this.basketSettings.setTimeWanted(time.utcOffset(offsetOf(basket?.restaurant)));
  }

  /**
   * Applies the time chosen for the previous basket. This is tried once for each basket and
   * restaurant.
   */
  async restoreChosenTime(): Promise<void> {
    const { basket } = this.store.getValue().appState;
    const chosen = this.store.getValue().localAppState.selectedOrderTime;
    const basketKey = `${basket?.id} at ${basket?.vendorid}`;
    if (!basket || !chosen || chosen === 'ASAP' || this.restoredFor === basketKey) return;
    this.restoredFor = basketKey;
    if (chosen.isBefore(dayjs()) || basket.timewanted?.isSame(chosen, 'minute')) return;

    try {
      await this.busyScreen.showDuring(() => this.saveInBasket(chosen));
    } catch (failure) {
      await this.sharedComponentService.changeOrderTime(readFailure(failure).message);
    }
  }
}
