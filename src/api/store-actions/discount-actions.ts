import { inject, Injectable } from '@angular/core';
import { Basket } from '../../core/basket/basket';
import { ENVIRONMENT } from '../../core/config/environment';
import { isInvited } from '../../core/group-order/group-order';
import { LoyaltyReward } from '../../core/loyalty/loyalty-reward';
import type { TipPreset } from '../../core/payment/tip-preset';
import {
  setDefaultTip,
  setTipPreset,
  setUserTip,
} from '../../core/state/app-state/app-state.actions';
import { StoreHandle } from '../../core/state/root-state';
import { translate } from '../../core/texts/translate';
import { RejectedError } from '../failure';
import { OloOrderingService } from '../ordering/olo-ordering.service';
import { BasketActions } from './basket-actions';
import { BasketUpdate, CurrentBasket } from './current-basket';

interface RewardEntry {
  reward: LoyaltyReward;
  quantity: number;
}

/** What changes the price: tip, coupon and rewards. In a group order, the host chooses, who pays. */
@Injectable({ providedIn: 'root' })
export class DiscountActions {
  private readonly store = inject(StoreHandle);
  private readonly environment = inject(ENVIRONMENT);
  private readonly oloOrderingService = inject(OloOrderingService);
  private readonly currentBasket = inject(CurrentBasket);
  private readonly baskets = inject(BasketActions);

  /** A preset alone only remembers the choice; neither preset nor amount takes the tip away. */
  async applyTip(
    preset?: TipPreset | null,
    amount?: number | null,
    isDefault?: boolean | null,
  ): Promise<void> {
    if (isDefault === true) this.store.dispatch(setDefaultTip());
    if (isDefault === false) this.store.dispatch(setUserTip());
    this.store.dispatch(setTipPreset(preset));
    if (amount == null && preset) return;
    // The choice holds for the next basket.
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

  /** A coupon and rewards stand together only where the brand allows it. */
  async applyCoupon(code: string): Promise<void> {
    const [reward] = this.currentBasket.get()?.appliedrewards ?? [];
    if (reward && !this.environment.canCombineCouponsWithRewards) await this.withdraw(reward);
    await this.change(
      (basket) => this.oloOrderingService.applyCoupon(basket, code),
      ({ coupon }) => coupon?.couponcode.toLowerCase() === code.toLowerCase(),
    );
  }

  async removeCoupon(): Promise<void> {
    await this.change(
      (basket) => this.oloOrderingService.removeCoupon(basket),
      ({ coupon }) => !coupon,
    );
  }

  /** An entry takes the place of what is applied of the same reward. */
  async applyRewards(entries: RewardEntry[]): Promise<BasketUpdate | undefined> {
    const { appliedrewards = [], coupon } = this.currentBasket.getOrFail();
    if (coupon && !this.environment.canCombineCouponsWithRewards) {
      await this.change((basket) => this.oloOrderingService.removeCoupon(basket));
    }
    for (const applied of appliedrewards) {
      if (entries.some(({ reward }) => isSame(applied, reward))) await this.withdraw(applied);
    }
    return this.checked((basket) => this.oloOrderingService.applyRewards(basket, entries));
  }

  applyReward(reward: LoyaltyReward): Promise<BasketUpdate | undefined> {
    return this.applyRewards([{ reward, quantity: 1 }]);
  }

  removeReward(reward: LoyaltyReward): Promise<BasketUpdate | undefined> {
    return this.checked((basket) => this.oloOrderingService.removeReward(basket, reward.getId()));
  }

  private async withdraw(reward: LoyaltyReward): Promise<void> {
    await this.change((basket) => this.oloOrderingService.removeReward(basket, reward.getId()));
  }

  private async checked(
    ask: (basket: Basket) => Promise<Basket>,
  ): Promise<BasketUpdate | undefined> {
    const update = await this.change(ask);
    return this.environment.disableValidationOnDiscounts ? update : this.baskets.validateBasket();
  }

  private change(
    ...[ask, isMade]: Parameters<CurrentBasket['changeSetting']>
  ): Promise<BasketUpdate> {
    return this.currentBasket.changeSetting(async (basket) => {
      if (this.isInvited) throw new RejectedError(translate('Grouporder.host_chooses_offers'));
      return ask(basket);
    }, isMade);
  }

  /** Asked at its turn: the guest can have joined friends while a change was waiting. */
  private get isInvited(): boolean {
    return isInvited(this.store.getValue());
  }
}

function isSame(applied: LoyaltyReward, reward: LoyaltyReward): boolean {
  return applied.getId() === reward.getId() || applied.getReference() === reward.getReference();
}
