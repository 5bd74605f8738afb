import { inject, Injectable } from '@angular/core';
import { Basket, BasketCustomField } from '../../core/basket/basket';
import { BasketOrigin } from '../../core/basket/basket-origin';
import { BasketChoice, BasketProduct } from '../../core/basket/basket-product';
import { curbsideFieldsOf } from '../../core/basket/curbside-fields';
import { HandoffMode, handoffFactsOf } from '../../core/basket/handoff-mode';
import type { Order, OrderCustomField } from '../../core/order/order';
import { setForeignBasket } from '../../core/state/app-state/app-state.actions';
import { EventStateActions } from '../../core/state/event-state/event-state.actions';
import { StartOrderEvent } from '../../core/state/event-state/event-payloads';
import { StoreHandle } from '../../core/state/root-state';
import type { Dayjs } from '../../core/time/dayjs';
import { RejectedError } from '../failure';
import { OloOrderingService } from '../ordering/olo-ordering.service';
import { withRetry } from '../with-retry';
import { BasketSettingsActions } from './basket-settings-actions';
import { requireAccepted, CurrentBasket } from './current-basket';
import { CurrentUser } from './current-user';
import { FailureActions } from './failure-actions';
import { PendingPayment } from './pending-payment';

/**
 * Copies the basket when a guest signs in or out, because a basket belongs to the user who created
 * it.
 */
@Injectable({ providedIn: 'root' })
export class BasketRebuildActions {
  private readonly store = inject(StoreHandle);
  private readonly oloOrderingService = inject(OloOrderingService);
  private readonly eventStateActions = inject(EventStateActions);
  private readonly currentBasket = inject(CurrentBasket);
  private readonly pendingPayment = inject(PendingPayment);
  private readonly currentUser = inject(CurrentUser);
  private readonly settings = inject(BasketSettingsActions);
  private readonly failures = inject(FailureActions);

  /**
   * Copies the basket for the current user or guest. The old basket stays until the copy has all
   * lines. Other settings are copied if the server still accepts them.
   */
  async initializeBasket(): Promise<void> {
    if (!this.currentBasket.get()) return;
    try {
      const { payload } = await this.currentBasket.replaceWithCopy((basket) =>
        this.copyForCurrentUser(basket),
      );
      this.eventStateActions.startOrder(
        new StartOrderEvent({ order: payload, origin: BasketOrigin.NEW }),
      );
    } catch (failure) {
      this.failures.handleActionError(failure);
    }
  }

  /** Gives the guest a new basket like an earlier one, as far as the server still accepts it. */
  async restore(old: Basket): Promise<void> {
    await this.currentBasket.change(async () => {
      await this.currentBasket.failIfOrdered();
      return this.createBasketLike(old);
    });
  }

  /**
   * Returns a copy of the basket. Returns the basket itself if its payment is pending, if it belongs
   * to a group order, or if its owner has logged out and the platform refuses some of its dishes.
   * Throws if copying fails for another reason.
   */
  async copyForCurrentUser(stored: Basket): Promise<Basket> {
    // The basket may already be an order. With a copy, the guest could pay for the same food twice.
    if (this.pendingPayment.isPending) return stored;
    // A copy of a group order would separate the guest from their friends.
    if (this.store.getValue().localAppState.groupOrder) return stored;
    // After a restart, the basket has no lines until it's refreshed.
    const isRead = stored.products.length > 0 || stored.hasFormerOwner;
    const old = isRead ? stored : await this.oloOrderingService.getBasket(stored, true);
    const copy = this.createBasketLike(old, requireAccepted);
    if (!old.hasFormerOwner) return copy;
    return copy.catch((failure) => this.keepWithoutPersonalData(old, failure));
  }

  /**
   * Keeps the basket of a user who logged out, without address, car and rewards, if the platform
   * doesn't accept all dishes in a new one: the guest can still choose a time at which they are
   * served.
   */
  private async keepWithoutPersonalData(old: Basket, failure: unknown): Promise<Basket> {
    if (!(failure instanceof RejectedError)) throw failure;
    let kept = await this.oloOrderingService.deliveryMode(old, old.deliverymode);
    if (kept.deliveryaddress) return this.createBasketLike(old);
    for (const field of curbsideFieldsOf(kept).filter(({ value }) => value)) {
      kept = await this.oloOrderingService.deleteCustomField(field, kept.id);
    }
    // If this fails, the next request tries again: the next person must not spend the rewards.
    for (const reward of kept.appliedrewards ?? []) {
      kept = await this.oloOrderingService.removeReward(kept, reward);
    }
    this.store.dispatch(setForeignBasket(kept.id));
    return kept;
  }

  /**
   * Creates a basket like an earlier one. `check` can reject a copy that lacks some of the lines.
   */
  private async createBasketLike(old: Basket, check = (filled: Basket) => filled): Promise<Basket> {
    const ordering = this.oloOrderingService;
    // If a response is lost, start over: the first copy may already have the lines. Try three times,
    // because the guest would lose their food.
    let basket = await withRetry(async () => {
      const empty = await ordering.createBasket(old.vendorid, this.currentUser.get());
      const ready = await this.copyHandoff(old, empty);
      return old.products.length ? ordering.addToBasket(ready, old.products.map(copyLine)) : ready;
    }, [1000, 1000]);
    check(basket);
    const { coupon, tip, appliedrewards = [] } = old;
    const code = coupon?.couponcode;
    // Rewards belong to the user.
    const ownRewards = old.hasFormerOwner ? [] : appliedrewards;
    const rewards = ownRewards.map((reward) => ({ reward, quantity: 1 }));
    if (code) basket = await tryChange(basket, () => ordering.applyCoupon(basket, code));
    if (rewards.length)
      basket = await tryChange(basket, () => ordering.applyRewards(basket, rewards));
    if (tip) basket = await tryChange(basket, () => ordering.applyTip(basket, tip));
    // Some restaurants only calculate the tax when a basket is validated.
    if (old.salestax != null && basket.salestax == null)
      basket = await tryChange(basket, () => ordering.validate(basket));
    return basket;
  }

  /**
   * Copies the handoff mode, address, time and car of an earlier basket, as far as the server still
   * accepts them.
   */
  async copyHandoff(old: Basket | Order, basket: Basket): Promise<Basket> {
    let next = basket;
    const attempt = async (step: () => Promise<Basket>) => {
      next = await tryChange(next, step);
    };
    await attempt(() => this.settings.withMode(next, closestHandoffMode(old), old.deliveryaddress));
    const time = wantedTimeOf(old);
    if (old.inManualFireMode()) {
      await attempt(() => this.settings.withTime(next, time ?? next.getTimeWanted(), true));
    } else if (time) {
      await attempt(() => this.settings.withTime(next, time));
    }
    await attempt(() => this.settings.updateTimeField(next));
    for (const field of old.isCurbside() ? curbsideFields(old, next) : []) {
      await attempt(() => this.oloOrderingService.updateCustomField(field, next.id));
    }
    return next;
  }
}

/** Returns the changed basket, or the old one if the change fails. */
export function tryChange(basket: Basket, change: () => Promise<Basket>): Promise<Basket> {
  return withRetry(change).catch(() => basket);
}

/** Returns the chosen time, or nothing for ASAP. */
function wantedTimeOf(old: Basket | Order): Dayjs | null | undefined {
  if (old instanceof Basket) return old.timewanted;
  return old.inLaterMode() ? old.readytime : null;
}

/** Returns the handoff mode of a basket, or the closest one that its restaurant offers. */
function closestHandoffMode({
  deliveryaddress,
  deliverymode,
  restaurant,
}: Basket | Order): HandoffMode {
  if (!restaurant) return deliverymode;
  if (handoffFactsOf(deliverymode).isDelivery && deliveryaddress)
    return restaurant.getDeliveryMode();
  const { canpickup, supportscurbside, supportsdrivethru } = restaurant;
  const elsewhere = deliverymode === 'pickup' && !canpickup;
  if (supportscurbside && (deliverymode === 'curbside' || elsewhere)) return 'curbside';
  if (supportsdrivethru && (deliverymode === 'drivethru' || elsewhere)) return 'drivethru';
  return 'pickup';
}

/** Returns a request that adds a line like this one. */
export function copyLine({
  productId,
  quantity,
  recipient,
  specialinstructions,
  choices,
}: BasketProduct): BasketProduct {
  return new BasketProduct({
    productid: productId,
    quantity,
    recipient,
    specialinstructions,
    choices: choices.map(({ choiceid, quantity }) => new BasketChoice({ choiceid, quantity })),
  });
}

/** Returns the new basket's fields for the guest's car, with the values of the old basket. */
function curbsideFields(old: Basket | Order, basket: Basket): BasketCustomField[] {
  return curbsideFieldsOf<BasketCustomField | OrderCustomField>(old)
    .filter(({ value }) => value)
    .flatMap(({ label, value }) => {
      const field = basket.customfields?.find((field) => field.label === label);
      return field ? [{ ...field, value }] : [];
    });
}
