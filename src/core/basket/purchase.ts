/*
 * Derives handoff checks and a charge total from the fields of a basket or order. The mode checks
 * compare `deliverymode` on each call, so they follow any change to it.
 */
import { BaseModel } from '../record/base-model';
import type { Restaurant } from '../restaurant/restaurant';
import type { Dayjs } from '../time/dayjs';
import { offsetOf, restaurantNow } from '../time/restaurant-time';
import type { Fee } from './basket-charges';
import type { HandoffMode, TimeMode } from './handoff-mode';

/** The fields and methods that baskets and orders share. */
export abstract class Purchase extends BaseModel {
  deliverymode: HandoffMode = 'pickup';
  /**
   * `declare` emits no field, so this one and those below stay absent until data sets them.
   */
  declare timemode: TimeMode | '';
  declare restaurant?: Restaurant | null;
  declare fees?: Fee[];
  declare salestax: number;

  /** Returns the current time at the restaurant. */
  getCurrentTime(): Dayjs {
    return restaurantNow(offsetOf(this.restaurant));
  }

  getDeliveryMode(): HandoffMode {
    return this.deliverymode;
  }

  inManualFireMode(): boolean {
    return this.timemode === 'manualfire';
  }

  /**
   * True for both 'delivery' and 'dispatch'; the narrower checks tell them apart.
   */
  isDelivery(): boolean {
    return this.isDispatch() || this.isInHouseDelivery();
  }

  isDispatch(): boolean {
    return this.deliverymode === 'dispatch';
  }

  isInHouseDelivery(): boolean {
    return this.deliverymode === 'delivery';
  }

  isCurbside(): boolean {
    return this.deliverymode === 'curbside';
  }

  isDriveThru(): boolean {
    return this.deliverymode === 'drivethru';
  }

  isInStorePickup(): boolean {
    return this.deliverymode === 'pickup';
  }

  /**
   * Adds the fees to the tax: 1.5 with fees of 2 and 0.5 gives 4. Missing values count as 0, and
   * the sum isn't rounded.
   */
  getTaxesAndFeesTotal(): number {
    return (this.fees ?? []).reduce((sum, fee) => sum + fee.amount, this.salestax || 0);
  }
}
