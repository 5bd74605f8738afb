import { inject, Injectable } from '@angular/core';
import type { Basket } from '../../core/basket/basket';
import { ENVIRONMENT } from '../../core/config/environment';
import { isInvited } from '../../core/group-order/group-order';
import type { Restaurant } from '../../core/restaurant/restaurant';
import { StoreHandle } from '../../core/state/root-state';
import { translate } from '../../core/texts/translate';
import type { Dayjs } from '../../core/time/dayjs';
import { restaurantNow } from '../../core/time/restaurant-time';
import { opensToday } from '../../handoff/opening-hours';
import { OrderTimeService } from '../../handoff/order-time.service';
import { isServedAt } from '../../handoff/order-times';
import {
  ModeSelectionSettings,
  SharedComponentService,
} from '../../handoff/shared-component.service';
import { OverlayService } from '../../shared/overlays/overlay.service';
import { UtilitiesService } from '../../shared/platform/utilities.service';

/** What has been asked already, and how the window asks for the rest. */
export interface Inquiry {
  /** The finder has asked already whether it is a pickup or a delivery. */
  isInFinder?: boolean;
  modeSelection?: ModeSelectionSettings;
}

/** Lets guests say how and when they get the food of a bag that has come to a restaurant. */
@Injectable({ providedIn: 'root' })
export class HandoffPrompt {
  private readonly store = inject(StoreHandle);
  private readonly environment = inject(ENVIRONMENT);
  private readonly utilities = inject(UtilitiesService);
  private readonly overlays = inject(OverlayService);
  private readonly orderTimes = inject(OrderTimeService);
  private readonly sharedComponentService = inject(SharedComponentService);
  /** Orders that begin outside of the finder ask for their time, or not, as the finder did last. */
  private requiresTime = this.environment.alwaysRequireTimeSelection;

  /** Answers where the guest goes on; nowhere, if they have left the window. */
  async settle(restaurant: Restaurant, inquiry: Inquiry): Promise<'menu' | 'bag' | undefined> {
    // At a kiosk and among friends, it is settled.
    if (!this.utilities.canChooseRestaurant() || isInvited(this.store.getValue())) return 'menu';

    const timeFits = this.chosenTimeFits(restaurant);
    if (inquiry.isInFinder) this.requiresTime = !timeFits;
    const isClear = timeFits || (!this.requiresTime && this.isServed(restaurant));
    if (!isClear) return (await this.ask(restaurant, inquiry)) ? 'menu' : undefined;

    await this.orderTimes.restore();
    return this.basket?.isEmpty() ? 'menu' : 'bag';
  }

  /** Whether the time that was chosen for the bag can be had here, too, and the way it is handed over. */
  private chosenTimeFits(restaurant: Restaurant): boolean {
    const chosen = this.store.getValue().localAppState.selectedOrderTime;
    return !!chosen && this.isServed(restaurant, chosen === 'ASAP' ? undefined : chosen);
  }

  /** Whether the bag can be had at this time, else at once. */
  private isServed(restaurant: Restaurant, time?: Dayjs): boolean {
    const now = restaurantNow(restaurant.utcoffset);
    return isServedAt(restaurant, this.basket, time ?? now, now);
  }

  private async ask(
    restaurant: Restaurant,
    { isInFinder, modeSelection }: Inquiry,
  ): Promise<boolean> {
    const { basket } = this;
    const { timeSelectionAtCheckout, bypassHandoffModeSelection } = this.environment;
    const isClosed = !timeSelectionAtCheckout && !opensToday(restaurant, basket);
    if (isClosed && (await this.wouldRatherBrowse(restaurant))) return true;
    if (!(await this.acceptsMinimum(restaurant))) return false;

    const asksHandoff = basket?.isPickup() && !isInFinder && !modeSelection?.hideHandOffSelection;
    if (timeSelectionAtCheckout && (bypassHandoffModeSelection || !asksHandoff)) return true;
    return this.sharedComponentService.showTimeModeSelection({
      currentMode: basket?.isPickup() ? 'handoff' : 'time',
      ...modeSelection,
    });
  }

  private wouldRatherBrowse({ supportedtimemodes }: Restaurant): Promise<boolean> {
    const takesLaterOrders = supportedtimemodes.includes('advance');
    return this.overlays.ask({
      title: 'Error.something_wrong',
      description: 'Error.location_is_closed_you_can_browse_menu',
      okButtonText: 'Common.Labels.browse_the_menu',
      cancelButtonText: takesLaterOrders ? 'Common.Labels.place_future_day_order' : '',
      showXCloseBtn: takesLaterOrders,
    });
  }

  private async acceptsMinimum({ minimumdeliveryorder: min }: Restaurant): Promise<boolean> {
    const applies = this.environment.displayMinimumOrderConfirmation && min;
    if (!applies || !this.basket?.isInHouseDelivery()) return true;
    return this.overlays.ask({
      title: 'Common.Labels.heads_up',
      description: translate('Order.min_delivery_info', { min }),
      okButtonText: 'Common.Labels.Okay',
      cancelButtonText: 'Common.Labels.Cancel',
      showXCloseBtn: false,
    });
  }

  private get basket(): Basket | undefined {
    return this.store.getValue().appState.basket;
  }
}
