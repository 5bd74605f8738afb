import { inject, Injectable } from '@angular/core';
import { Router } from '@angular/router';
import type { Restaurant } from '../../core/restaurant/restaurant';
import { StoreHandle } from '../../core/state/root-state';
import { validateTimeIsFuture } from '../../handoff/availability.service';
import { OrderTimeService } from '../../handoff/order-time.service';
import { RequestedHandoff, BeginOrder } from '../../shared/order/begin-order';

/** Moves the bag to a restaurant that the guest chose in the finder. */
@Injectable({ providedIn: 'root' })
export class BagMove {
  private readonly store = inject(StoreHandle);
  private readonly router = inject(Router);
  private readonly orderTimes = inject(OrderTimeService);
  private readonly beginOrder = inject(BeginOrder);

  /**
   * Returns false if the guest decides to keep the bag as it is. Throws if the restaurant rejects
   * it.
   */
  async moveTo(
    restaurant: Restaurant,
    asked?: RequestedHandoff,
    productSlug?: string | null,
  ): Promise<boolean> {
    if (asked && asked !== 'pickup') await this.beginOrder.requireDelivery(restaurant, asked);
    await this.resetPastTime();
    const changes = await this.beginOrder.beginSilently(restaurant, asked, productSlug);
    // Open the menu of the bag's restaurant.
    if (changes === false) await this.router.navigateByUrl('/menu');
    if (!changes) return false;
    await this.beginOrder.showBagChanges(restaurant, changes);
    return true;
  }

  /**
   * Changes an order time in the past to ASAP, because the platform doesn't move such bags. If
   * this fails, the guest chooses a time later.
   */
  private async resetPastTime(): Promise<void> {
    const { basket } = this.store.getValue().appState;
    if (!validateTimeIsFuture(basket))
      await this.orderTimes.saveInBasket('ASAP').catch(() => undefined);
  }
}
