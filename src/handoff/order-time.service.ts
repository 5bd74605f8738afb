import { inject, Injectable } from '@angular/core';
import { readFailure } from '../api/failure';
import { BasketSettingsActions } from '../api/store-actions/basket-settings-actions';
import { LocalAppStateActions } from '../app/state/local-app-state-actions';
import { StoreHandle } from '../core/state/root-state';
import type { Dayjs } from '../core/time/dayjs';
import { offsetOf, restaurantNow } from '../core/time/restaurant-time';
import { SharedComponentService } from './shared-component.service';

/** When the guest wants the food. */
export type OrderTime = Dayjs | 'ASAP';

/** Writes order times into the basket, and remembers the guest's choice for the next one. */
@Injectable({ providedIn: 'root' })
export class OrderTimeService {
  private readonly store = inject(StoreHandle);
  private readonly basketSettings = inject(BasketSettingsActions);
  private readonly localAppStateActions = inject(LocalAppStateActions);
  private readonly sharedComponentService = inject(SharedComponentService);
  private restoredIn?: string;

  /** Fails with what the platform says where it refuses the time; nothing is remembered then. */
  async save(time: OrderTime): Promise<void> {
    if (time === 'ASAP') await this.basketSettings.setAsap();
    else await this.basketSettings.setTimeWanted(time);
    this.localAppStateActions.setOrderTime(time);
  }

  /** Gives a basket the later time that was chosen for the one before. Each basket gets one try. */
  async restore(): Promise<void> {
    const { basket } = this.store.getValue().appState;
    const chosen = this.store.getValue().localAppState.selectedOrderTime;
    if (!basket || !chosen || chosen === 'ASAP' || this.restoredIn === basket.id) return;
    this.restoredIn = basket.id;

    const offset = offsetOf(basket.restaurant);
    if (chosen.isBefore(restaurantNow(offset)) || basket.timewanted?.isSame(chosen, 'minute')) {
      return;
    }
    try {
      await this.basketSettings.setTimeWanted(chosen.utcOffset(offset));
    } catch (failure) {
      await this.sharedComponentService.changeOrderTime(readFailure(failure).message);
    }
  }
}
