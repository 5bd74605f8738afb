import { inject, Injectable } from '@angular/core';
import { Basket } from '../../core/basket/basket';
import { ENVIRONMENT } from '../../core/config/environment';
import { LoyaltyReward } from '../../core/loyalty/loyalty-reward';
import {
  setDefaultTip,
  setTipIndex,
  setUserTip,
} from '../../core/state/app-state/app-state.actions';
import { StoreHandle } from '../../core/state/root-state';
import { OloOrderingService } from '../ordering/olo-ordering.service';
import { BasketActions } from './basket-actions';
import { BasketUpdate, CurrentBasket } from './current-basket';
import { FailureActions } from './failure-actions';

export interface RewardEntry {
  reward: LoyaltyReward;
  quantity: number;
}

/** What changes the price: tip, coupon and rewards. */
@Injectable({ providedIn: 'root' })
export class DiscountActions {
  private readonly store = inject(StoreHandle);
  private readonly environment = inject(ENVIRONMENT);
  private readonly oloOrderingService = inject(OloOrderingService);
  private readonly currentBasket = inject(CurrentBasket);
  private readonly baskets = inject(BasketActions);
  private readonly failures = inject(FailureActions);

  /** An index alone only remembers the choice; neither index nor amount takes the tip away. */
  async applyTip(
    index?: number | null,
    amount?: number | null,
    isDefault?: boolean | null,
  ): Promise<void> {
    if (isDefault === true) this.store.dispatch(setDefaultTip());
    if (isDefault === false) this.store.dispatch(setUserTip());
    this.store.dispatch(setTipIndex(index));
    if (amount == null && index != null) return;
    const tip = amount ?? 0;
    if (this.currentBasket.get()?.tip === tip) return;
    await this.change((basket) => this.oloOrderingService.applyTip(basket, tip));
  }

  async applyCoupon(code: string): Promise<void> {
    await this.change(async (basket) => {
      const [reward] = basket.appliedrewards ?? [];
      if (reward && !this.environment.canCombineCouponsWithRewards) {
        await this.oloOrderingService.removeReward(basket, reward.getId());
      }
      return this.oloOrderingService.applyCoupon(basket, code);
    });
  }

  async removeCoupon(): Promise<void> {
    await this.change((basket) => this.oloOrderingService.removeCoupon(basket));
  }

  /** An entry takes the place of what is applied of the same reward. */
  async applyRewards(entries: RewardEntry[]): Promise<BasketUpdate | undefined> {
    const update = await this.change(async (basket) => {
      const { appliedrewards = [], coupon } = basket;
      const replaced = appliedrewards.filter((applied) =>
        entries.some(({ reward }) => isSameReward(applied, reward)),
      );
      await Promise.all([
        coupon &&
          !this.environment.canCombineCouponsWithRewards &&
          this.oloOrderingService.removeCoupon(basket),
        ...replaced.map((reward) => this.oloOrderingService.removeReward(basket, reward.getId())),
      ]);
      return this.oloOrderingService.applyRewards(basket, entries);
    });
    return this.checked(update);
  }

  applyReward(reward: LoyaltyReward): Promise<BasketUpdate | undefined> {
    return this.applyRewards([{ reward, quantity: 1 }]);
  }

  async removeReward(reward: LoyaltyReward): Promise<BasketUpdate | undefined> {
    return this.checked(
      await this.change((basket) => this.oloOrderingService.removeReward(basket, reward.getId())),
    );
  }

  private async checked(update: BasketUpdate): Promise<BasketUpdate | undefined> {
    return this.environment.disableValidationOnDiscounts ? update : this.baskets.validateBasket();
  }

  private change(ask: (basket: Basket) => Promise<Basket>): Promise<BasketUpdate> {
    const change = this.currentBasket.change(ask).catch(async (failure) => {
      // What had to make room is gone already.
      await this.baskets.getBasket(true);
      throw failure;
    });
    return this.failures.recorded(change);
  }
}

function isSameReward(applied: LoyaltyReward, reward: LoyaltyReward): boolean {
  return applied.getId() === reward.getId() || applied.getReference() === reward.getReference();
}
