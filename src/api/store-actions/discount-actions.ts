import { inject, Injectable } from '@angular/core';
import { Basket } from '../../core/basket/basket';
import { describeLostDiscounts } from '../../core/basket/basket-losses';
import { ENVIRONMENT } from '../../core/config/environment';
import { isInvited } from '../../core/group-order/group-order';
import { LoyaltyReward } from '../../core/loyalty/loyalty-reward';
import type { TipPreset } from '../../core/payment/tip-preset';
import { SignalsService } from '../../core/signals/signals.service';
import {
  setDefaultTip,
  setTipPreset,
  setUserTip,
} from '../../core/state/app-state/app-state.actions';
import { StoreHandle } from '../../core/state/root-state';
import { translate } from '../../core/texts/translate';
import { isRejection, RejectedError } from '../failure';
import { OloOrderingService } from '../ordering/olo-ordering.service';
import { BasketActions } from './basket-actions';
import { BasketUpdate, CurrentBasket } from './current-basket';

interface RewardEntry {
  reward: LoyaltyReward;
  quantity: number;
}

/**
 * Changes the tip, coupon and rewards. In a group order only the host can, because the host pays.
 */
@Injectable({ providedIn: 'root' })
export class DiscountActions {
  private readonly store = inject(StoreHandle);
  private readonly environment = inject(ENVIRONMENT);
  private readonly oloOrderingService = inject(OloOrderingService);
  private readonly currentBasket = inject(CurrentBasket);
  private readonly baskets = inject(BasketActions);
  private readonly signalsService = inject(SignalsService);

  /**
   * Applies a tip. A preset without an amount is only remembered. Without either, removes the tip.
   */
  async applyTip(
    preset?: TipPreset | null,
    amount?: number | null,
    isDefault?: boolean | null,
  ): Promise<void> {
    if (isDefault === true) this.store.dispatch(setDefaultTip());
    if (isDefault === false) this.store.dispatch(setUserTip());
    this.store.dispatch(setTipPreset(preset));
    if (amount == null && preset) return;
    // Without a basket, the choice is saved for the next one.
    if (!this.currentBasket.get()) return;
    const tip = amount ?? 0;
    await this.currentBasket.changeSetting(
      async (basket) =>
        basket.tip === tip || this.isInvited
          ? basket
          : this.oloOrderingService.applyTip(basket, tip),
      (now) => now.tip === tip,
    );
  }

  /**
   * Applies a coupon. It replaces an earlier one, and a reward if the brand doesn't allow both. Tells
   * the guest what it has replaced.
   */
  async applyCoupon(code: string): Promise<void> {
    const before = this.currentBasket.getOrFail();
    const [reward] = this.environment.canCombineCouponsWithRewards
      ? []
      : (before.appliedrewards ?? []);
    if (reward) await this.removeWithoutValidation(reward);
    try {
      const { payload: now } = await this.change(
        (basket) => this.replaceCoupon(basket, code),
        ({ coupon }) => coupon?.couponcode.toLowerCase() === code.toLowerCase(),
      );
      const offer = this.signalsService.appliedOffer(before);
      const losses = now ? describeLostDiscounts(before, now, offer) : [];
      if (losses.length) void this.baskets.showMessage(losses.join(' '));
    } catch (failure) {
      if (reward) await this.applyReward(reward).catch(() => undefined);
      throw failure;
    }
  }

  /** Removes an earlier coupon first, because a basket can have only one. Restores it if this fails. */
  private async replaceCoupon(basket: Basket, code: string): Promise<Basket> {
    const { coupon } = basket;
    if (!coupon) return this.oloOrderingService.applyCoupon(basket, code);
    const free = await this.oloOrderingService.removeCoupon(basket);
    try {
      return await this.oloOrderingService.applyCoupon(free, code);
    } catch (failure) {
      await this.oloOrderingService.applyCoupon(free, coupon.couponcode).catch(() => undefined);
      throw failure;
    }
  }

  async removeCoupon(): Promise<void> {
    await this.change(
      (basket) => this.oloOrderingService.removeCoupon(basket),
      ({ coupon }) => !coupon,
    );
  }

  /** Applies rewards. If one is already applied, the new entry replaces it. */
  async applyRewards(entries: RewardEntry[]): Promise<BasketUpdate | undefined> {
    const { appliedrewards = [], coupon } = this.currentBasket.getOrFail();
    if (coupon && !this.environment.canCombineCouponsWithRewards) {
      await this.change((basket) => this.oloOrderingService.removeCoupon(basket));
    }
    for (const applied of appliedrewards) {
      if (entries.some(({ reward }) => isSame(applied, reward)))
        await this.removeWithoutValidation(applied);
    }
    return this.changeAndValidate((basket) =>
      this.oloOrderingService.applyRewards(basket, entries),
    );
  }

  applyReward(reward: LoyaltyReward): Promise<BasketUpdate | undefined> {
    return this.applyRewards([{ reward, quantity: 1 }]);
  }

  removeReward(reward: LoyaltyReward): Promise<BasketUpdate | undefined> {
    return this.changeAndValidate((basket) => {
      // On the basket, the reward has another id than in the list of rewards.
      const applied = basket.appliedrewards?.find(
        ({ reference }) => reference === reward.reference,
      );
      return this.oloOrderingService.removeReward(basket, applied ?? reward);
    });
  }

  private async removeWithoutValidation(reward: LoyaltyReward): Promise<void> {
    await this.change((basket) => this.oloOrderingService.removeReward(basket, reward.getId()));
  }

  private async changeAndValidate(
    send: (basket: Basket) => Promise<Basket>,
  ): Promise<BasketUpdate | undefined> {
    const update = await this.change(send);
    if (this.environment.disableValidationOnDiscounts) return update;
    return this.baskets.validateBasket().catch((failure) => {
      if (isRejection(failure)) throw failure;
      // Only the check has failed, and checkout repeats it.
      return update;
    });
  }

  private change(
    ...[send, isMade]: Parameters<CurrentBasket['changeSetting']>
  ): Promise<BasketUpdate> {
    return this.currentBasket.changeSetting(async (basket) => {
      if (this.isInvited) throw new RejectedError(translate('Grouporder.host_chooses_offers'));
      return send(basket);
    }, isMade);
  }

  /**
   * Check this inside the queued step: the guest can join a group order while a change is waiting.
   */
  private get isInvited(): boolean {
    return isInvited(this.store.getValue());
  }
}

function isSame(applied: LoyaltyReward, reward: LoyaltyReward): boolean {
  return applied.getId() === reward.getId() || applied.getReference() === reward.getReference();
}
