import { inject, Injectable } from '@angular/core';
import { Router } from '@angular/router';
import { LocationActions } from '../../api/store-actions/location-actions';
import { Basket } from '../../core/basket/basket';
import type { BasketProduct } from '../../core/basket/basket-product';
import { unavailableLines } from '../../core/basket/unavailable-lines';
import type { Restaurant } from '../../core/restaurant/restaurant';
import { StoreHandle } from '../../core/state/root-state';
import { AvailabilityService, validateTimeIsFuture } from '../../handoff/availability.service';
import { OrderTimeService } from '../../handoff/order-time.service';
import { RequestedHandoff, BeginOrder } from '../../shared/order/begin-order';

/**
 * Moves the bag to a restaurant, and removes products that aren't available there at the order
 * time.
 */
@Injectable({ providedIn: 'root' })
export class BagMove {
  private readonly store = inject(StoreHandle);
  private readonly router = inject(Router);
  private readonly availabilityService = inject(AvailabilityService);
  private readonly orderTimes = inject(OrderTimeService);
  private readonly locationActions = inject(LocationActions);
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
    const missing = await this.findUnavailableAt(restaurant);
    if (missing.length && !(await this.confirmRemoval(missing))) return false;

    const changes = await this.beginOrder.beginSilently(restaurant, asked, productSlug);
    if (!changes) return false;
    // Remove products only after the move, so that a failed move leaves the bag complete.
    if (missing.length) {
      const left = await this.findUnavailableAt(restaurant).catch(() => []);
      await this.availabilityService.removeItems(left);
    }
    const known = missing.map(({ name }) => name);
    // No notice about a changed time, because `HandoffPrompt` asks for the time next.
    await this.beginOrder.showBagChanges(restaurant, {
      ...changes,
      missing: changes.missing.filter((name) => !known.includes(name)),
      time: undefined,
    });
    return true;
  }

  private async findUnavailableAt(restaurant: Restaurant): Promise<BasketProduct[]> {
    if (!this.beginOrder.canBringBagTo(restaurant)) return [];
    await this.resetPastTime();
    const place = restaurant.menu ? restaurant : await this.locationActions.find(restaurant.id);
    const { basket } = this.store.getValue().appState;
    return basket
      ? unavailableLines(basket, new Basket({ ...basket, restaurant: place, vendorid: place.id }))
      : [];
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

  /** Asks whether the products may be removed. If the guest keeps them, opens the current menu. */
  private async confirmRemoval(missing: BasketProduct[]): Promise<boolean> {
    const agreed = await this.availabilityService.confirmRemoval(missing);
    if (agreed === false) await this.router.navigateByUrl('/menu');
    return !!agreed;
  }
}
