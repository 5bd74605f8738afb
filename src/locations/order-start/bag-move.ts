import { inject, Injectable } from '@angular/core';
import { Router } from '@angular/router';
import type { BasketProduct } from '../../core/basket/basket-product';
import type { Restaurant } from '../../core/restaurant/restaurant';
import { StoreHandle } from '../../core/state/root-state';
import { AvailabilityService, validateTimeIsFuture } from '../../handoff/availability.service';
import { OrderTimeService } from '../../handoff/order-time.service';
import { Asked, BeginOrder } from '../../shared/order/begin-order';

/** Brings the bag to a restaurant, without what can't be had there at the bag's time. */
@Injectable({ providedIn: 'root' })
export class BagMove {
  private readonly store = inject(StoreHandle);
  private readonly router = inject(Router);
  private readonly availabilityService = inject(AvailabilityService);
  private readonly orderTimes = inject(OrderTimeService);
  private readonly beginOrder = inject(BeginOrder);

  /** Answers false when the guest would rather keep the bag as it is; fails where it is refused. */
  async bringTo(
    restaurant: Restaurant,
    asked?: Asked,
    productSlug?: string | null,
  ): Promise<boolean> {
    if (asked && asked !== 'pickup') await this.beginOrder.expectDelivery(restaurant, asked);
    const missing = await this.missingAt(restaurant);
    if (missing.length && !(await this.mayLeaveOut(missing))) return false;

    const arrival = await this.beginOrder.begin(restaurant, asked, productSlug);
    if (!arrival) return false;
    // Only now: a bag that could not move is still whole.
    if (missing.length) {
      const left = await this.missingAt(restaurant).catch(() => []);
      await this.availabilityService.removeItems(left);
    }
    const known = missing.map(({ name }) => name);
    // A time that does not fit is asked for next.
    await this.beginOrder.showBagChanges(restaurant, {
      ...arrival,
      left: arrival.left.filter((name) => !known.includes(name)),
      when: undefined,
    });
    return true;
  }

  private async missingAt(restaurant: Restaurant): Promise<BasketProduct[]> {
    if (!this.beginOrder.canBringTo(restaurant)) return [];
    await this.renewPastTime();
    return this.availabilityService.checkForUnavailableProducts(restaurant);
  }

  /** The platform moves no bag whose time has passed. Where "now" won't do, the guest is asked next. */
  private async renewPastTime(): Promise<void> {
    const { basket } = this.store.getValue().appState;
    if (!validateTimeIsFuture(basket)) await this.orderTimes.write('ASAP').catch(() => undefined);
  }

  /** Who would rather keep it goes on with the menu that has it. */
  private async mayLeaveOut(missing: BasketProduct[]): Promise<boolean> {
    const agreed = await this.availabilityService.confirmRemoval(missing);
    if (agreed === false) await this.router.navigateByUrl('/menu');
    return !!agreed;
  }
}
