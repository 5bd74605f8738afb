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

export interface HandoffPromptOptions {
  /** True if the guest has already chosen pickup or delivery in the finder. */
  isInFinder?: boolean;
  modeSelection?: ModeSelectionSettings;
}

/** Asks for the handoff mode and order time once the bag is at a restaurant. */
@Injectable({ providedIn: 'root' })
export class HandoffPrompt {
  private readonly store = inject(StoreHandle);
  private readonly environment = inject(ENVIRONMENT);
  private readonly utilities = inject(UtilitiesService);
  private readonly overlays = inject(OverlayService);
  private readonly orderTimes = inject(OrderTimeService);
  private readonly sharedComponentService = inject(SharedComponentService);
  /**
   * Whether orders that start outside the finder need a time. The last order from the finder
   * decides.
   */
  private requiresTime = this.environment.alwaysRequireTimeSelection;

  /**
   * Asks if necessary, and returns the page to open next. Returns undefined if the guest closes
   * the modal.
   */
  async askIfNeeded(
    restaurant: Restaurant,
    options: HandoffPromptOptions,
  ): Promise<'menu' | 'bag' | undefined> {
    // Kiosks have fixed settings, and in a group order the host decides.
    if (!this.utilities.canChooseRestaurant() || isInvited(this.store.getValue())) return 'menu';

    const timeFits = this.chosenTimeFits(restaurant);
    if (options.isInFinder) this.requiresTime = !timeFits;
    const canSkip = timeFits || (!this.requiresTime && this.isServed(restaurant));
    if (!canSkip) return (await this.showModals(restaurant, options)) ? 'menu' : undefined;

    await this.orderTimes.restoreChosenTime();
    return this.basket?.isEmpty() ? 'menu' : 'bag';
  }

  /** Returns whether this restaurant offers the bag's handoff mode at the time chosen earlier. */
  private chosenTimeFits(restaurant: Restaurant): boolean {
    const chosen = this.store.getValue().localAppState.selectedOrderTime;
    return !!chosen && this.isServed(restaurant, chosen === 'ASAP' ? undefined : chosen);
  }

  /** Returns whether the restaurant serves the bag's handoff mode at this time, by default now. */
  private isServed(restaurant: Restaurant, time?: Dayjs): boolean {
    const now = restaurantNow(restaurant.utcoffset);
    return isServedAt(restaurant, this.basket, time ?? now, now);
  }

  private async showModals(
    restaurant: Restaurant,
    { isInFinder, modeSelection }: HandoffPromptOptions,
  ): Promise<boolean> {
    const { basket } = this;
    const { timeSelectionAtCheckout, bypassHandoffModeSelection } = this.environment;
    const isClosed = !timeSelectionAtCheckout && !opensToday(restaurant, basket);
    if (isClosed && (await this.askToBrowse(restaurant))) return true;
    if (!(await this.confirmMinimum(restaurant))) return false;

    const asksHandoff = basket?.isPickup() && !isInFinder && !modeSelection?.hideHandOffSelection;
    if (timeSelectionAtCheckout && (bypassHandoffModeSelection || !asksHandoff)) return true;
    return this.sharedComponentService.showTimeModeSelection({
      currentMode: basket?.isPickup() ? 'handoff' : 'time',
      ...modeSelection,
    });
  }

  private askToBrowse({ supportedtimemodes }: Restaurant): Promise<boolean> {
    const takesLaterOrders = supportedtimemodes.includes('advance');
    return this.overlays.confirm({
      title: 'Error.something_wrong',
      description: 'Error.location_is_closed_you_can_browse_menu',
      okButtonText: 'Common.Labels.browse_the_menu',
      cancelButtonText: takesLaterOrders ? 'Common.Labels.place_future_day_order' : '',
      showXCloseBtn: takesLaterOrders,
    });
  }

  private async confirmMinimum({ minimumdeliveryorder: min }: Restaurant): Promise<boolean> {
    const applies = this.environment.displayMinimumOrderConfirmation && min;
    if (!applies || !this.basket?.isInHouseDelivery()) return true;
    return this.overlays.confirm({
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
