import { inject, Injectable } from '@angular/core';
import { Basket, BasketCustomField } from '../../core/basket/basket';
import { HandoffMode } from '../../core/basket/handoff-mode';
import { HandoffPreference, handoffPreferenceOf } from '../../core/basket/handoff-preference';
import { TimeWanted } from '../../core/basket/time-wanted';
import { isInvited } from '../../core/group-order/group-order';
import { DeliveryAddress, UserDeliveryAddress } from '../../core/order/delivery-address';
import { setOrderWish } from '../../core/state/local-app-state/local-app-state.actions';
import { StoreHandle } from '../../core/state/root-state';
import { Dayjs } from '../../core/time/dayjs';
import { offsetOf } from '../../core/time/restaurant-time';
import { OloOrderingService } from '../ordering/olo-ordering.service';
import { CurrentBasket } from './current-basket';
import { FailureActions } from './failure-actions';

export type Address = DeliveryAddress | UserDeliveryAddress;
type Change = Parameters<CurrentBasket['changeSetting']>;

/** Changes how and when the guest gets the food. In a group order, only the host can. */
@Injectable({ providedIn: 'root' })
export class BasketSettingsActions {
  private readonly store = inject(StoreHandle);
  private readonly currentBasket = inject(CurrentBasket);
  private readonly oloOrderingService = inject(OloOrderingService);
  private readonly failures = inject(FailureActions);

  async setDeliveryMode(mode: HandoffMode): Promise<void> {
    await this.changeHandoff(
      (basket) => this.withMode(basket, mode),
      ({ deliverymode }) => deliverymode === mode,
    );
  }

  makePickup(): Promise<void> {
    return this.recordServerError(this.setDeliveryMode('pickup'));
  }

  makeCurbside(): Promise<void> {
    return this.recordServerError(this.setDeliveryMode('curbside'));
  }

  async setDeliveryAddress(address: Address): Promise<void> {
    await this.changeHandoff(
      (basket) => this.oloOrderingService.deliveryAddress(basket, address),
      (now) => now.isInHouseDelivery() && isDeliveredTo(address, now),
    );
  }

  async setDispatchAddress(address: Address): Promise<void> {
    await this.changeHandoff(
      (basket) => this.oloOrderingService.dispatchAddress(basket, address),
      (now) => now.isDispatch() && isDeliveredTo(address, now),
    );
  }

  makeDelivery(address: Address): Promise<void> {
    return this.recordServerError(this.setDeliveryAddress(withoutId(address)));
  }

  makeDispatch(address: Address): Promise<void> {
    return this.recordServerError(this.setDispatchAddress(withoutId(address)));
  }

  /** Sends the address again, because it contains the instructions. */
  async setDeliveryInstructions(address: Address): Promise<void> {
    const basket = this.currentBasket.get();
    if (basket?.isInHouseDelivery()) await this.setDeliveryAddress(address);
    if (basket?.isDispatch()) await this.setDispatchAddress(address);
  }

  async setAsap(): Promise<void> {
    await this.changeTime(
      (basket) => this.oloOrderingService.asap(basket),
      // If the bag was for ASAP before, that proves nothing: the restaurant may have rejected the
      // request.
      (now, before) => now.timemode === 'asap' && before.timemode !== 'asap',
    );
  }

  /**
   * Without a time, keeps that of the basket. With manual fire, the kitchen waits for the guest.
   */
  async setTimeWanted(time?: TimeWanted | Dayjs | null, manualFire = false): Promise<void> {
    if (!time && !manualFire) return;
    await this.changeTime(
      (basket) => this.withTime(basket, time ?? basket.getTimeWanted(), manualFire),
      (now, before) => hasTime(time ?? before.getTimeWanted(), now, manualFire),
    );
  }

  async setCustomField(field: BasketCustomField): Promise<void> {
    await this.currentBasket.change(({ id }) =>
      this.oloOrderingService.updateCustomField(field, id),
    );
  }

  async deleteCustomField(field: BasketCustomField): Promise<void> {
    await this.currentBasket.change(({ id }) =>
      this.oloOrderingService.deleteCustomField(field, id),
    );
  }

  private async changeHandoff(...change: Change): Promise<void> {
    const now = await this.changeUnlessInvited(...change);
    if (!now) return;
    const { deliverymode, deliveryaddress } = now;
    this.store.dispatch(setOrderWish({ ...this.preferenceAt(now), deliverymode, deliveryaddress }));
  }

  private async changeTime(...change: Change): Promise<void> {
    const now = await this.changeUnlessInvited(...change);
    if (!now) return;
    this.store.dispatch(setOrderWish({ ...this.preferenceAt(now), timewanted: now.timewanted }));
    await this.changeUnlessInvited(
      (basket) => this.updateTimeField(basket),
      (now) => !outdatedTimeField(now),
    );
  }

  private async changeUnlessInvited(...change: Change): Promise<Basket | undefined> {
    if (isInvited(this.store.getValue())) return undefined;
    return (await this.currentBasket.changeSetting(...change)).payload;
  }

  /**
   * Returns the guest's saved preference, even if this restaurant can't offer it, or that of the
   * basket.
   */
  private preferenceAt(basket: Basket): HandoffPreference {
    return this.store.getValue().localAppState.orderWish ?? handoffPreferenceOf(basket);
  }

  /**
   * Changes the handoff mode of a basket that isn't in the store yet. Delivery needs the address.
   */
  async withMode(basket: Basket, mode: HandoffMode, address?: Address | null): Promise<Basket> {
    if (address && mode === 'delivery') {
      return this.oloOrderingService.deliveryAddress(basket, withoutId(address));
    }
    if (address && mode === 'dispatch') {
      return this.oloOrderingService.dispatchAddress(basket, withoutId(address));
    }
    return basket.deliverymode === mode
      ? basket
      : this.oloOrderingService.deliveryMode(basket, mode);
  }

  /** Changes the time of a basket that isn't in the store yet. */
  async withTime(basket: Basket, time: TimeWanted | Dayjs, manualFire = false): Promise<Basket> {
    const isKept = !manualFire && hasTime(time, basket);
    return isKept
      ? basket
      : this.oloOrderingService.timeWanted(basket, toTimeWanted(time, manualFire));
  }

  /**
   * Updates the custom field from which some restaurants read the time, so that it never shows an
   * earlier choice.
   */
  async updateTimeField(basket: Basket): Promise<Basket> {
    const field = outdatedTimeField(basket);
    if (!field) return basket;
    const value = timeFieldValue(basket);
    return value
      ? this.oloOrderingService.updateCustomField({ ...field, value }, basket.id)
      : this.oloOrderingService.deleteCustomField(field, basket.id);
  }

  /**
   * Records an error a second time. The first record holds the failed request, this one the
   * server's error number, of which 101 signs the user out.
   */
  private recordServerError(step: Promise<void>): Promise<void> {
    return this.failures.recordIfFails(step);
  }
}

export function isDeliveredTo(address: Address, { deliveryaddress }: Basket): boolean {
  return (['streetaddress', 'building', 'zipcode', 'specialinstructions'] as const).every(
    (field) => (deliveryaddress?.[field] || '') === (address[field] || ''),
  );
}

/** Removes the id, because the ordering platform would take it for one of its own addresses. */
function withoutId<Kind extends Address>(address: Kind): Kind {
  return { ...address, id: 0 };
}

function toTimeWanted(time: TimeWanted | Dayjs, ismanualfire = false): TimeWanted {
  if (time instanceof TimeWanted) return time;
  return new TimeWanted({
    minute: time.minute(),
    hour: time.hour(),
    day: time.date(),
    month: time.month() + 1,
    year: time.year(),
    ismanualfire,
  });
}

function hasTime(time: TimeWanted | Dayjs, basket: Basket, manualFire = false): boolean {
  if (manualFire) return basket.inManualFireMode();
  const moment = toTimeWanted(time).getDateObject(offsetOf(basket.restaurant));
  return !!basket.timewanted?.isSame(moment);
}

function timeFieldValue({ timewanted }: Basket): string | undefined {
  return timewanted?.format('YYYY-MM-DDTHH:mm:ss.SSSZ');
}

function outdatedTimeField(basket: Basket): BasketCustomField | undefined {
  const field = basket.customfields?.find(({ label }) => label === 'timewanted');
  return (field?.value || undefined) === timeFieldValue(basket) ? undefined : field;
}
