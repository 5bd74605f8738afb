import { inject, Injectable } from '@angular/core';
import { readFailure } from '../api/failure';
import { BasketSettingsActions } from '../api/store-actions/basket-settings-actions';
import { StoreHandle } from '../core/state/root-state';
import { dayjs, Dayjs } from '../core/time/dayjs';
import { offsetOf } from '../core/time/restaurant-time';
import { BusyScreen } from '../shared/busy/busy-screen';
import { LocalAppStateActions } from '../shared/state/local-app-state-actions';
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
  private readonly busyScreen = inject(BusyScreen);
  private restoredIn?: string;

  /** Fails with what the platform says where it refuses the time; nothing is remembered then. */
  async save(time: OrderTime): Promise<void> {
    await this.write(time);
    this.localAppStateActions.setOrderTime(time);
  }

  async write(time: OrderTime): Promise<void> {
    if (time === 'ASAP') return this.basketSettings.setAsap();
    const { basket } = this.store.getValue().appState;
    return this.basketSettings.setTimeWanted(time.utcOffset(offsetOf(basket?.restaurant)));
  }

  /**
   * Gives a basket the later time that was chosen for the one before. Each basket gets one try at each
   * restaurant.
   */
  async restore(): Promise<void> {
    const { basket } = this.store.getValue().appState;
    const chosen = this.store.getValue().localAppState.selectedOrderTime;
    const place = `${basket?.id} at ${basket?.vendorid}`;
    if (!basket || !chosen || chosen === 'ASAP' || this.restoredIn === place) return;
    this.restoredIn = place;
    if (chosen.isBefore(dayjs()) || basket.timewanted?.isSame(chosen, 'minute')) return;

    try {
      await this.busyScreen.showDuring(() => this.write(chosen));
    } catch (failure) {
      await this.sharedComponentService.changeOrderTime(readFailure(failure).message);
    }
  }
}
