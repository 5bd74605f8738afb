import { Component, computed, inject, resource, signal } from '@angular/core';
import { readFailure } from '../../api/failure';
import { DiscountActions } from '../../api/store-actions/discount-actions';
import { LoyaltyActions } from '../../api/store-actions/loyalty-actions';
import { ENVIRONMENT } from '../../core/config/environment';
import type { LoyaltyReward } from '../../core/loyalty/loyalty-reward';
import { EventStateActions } from '../../core/state/event-state/event-state.actions';
import { StoreHandle } from '../../core/state/root-state';
import { CarouselComponent } from '../../shared/carousel/carousel.component';
import { SvgIconComponent } from '../../shared/icon/svg-icon.component';
import { OverlayService } from '../../shared/overlays/overlay.service';
import { TranslatePipe } from '../../shared/texts/translate.pipe';
import { BagChanges } from '../bag-changes';
import { DiscountCardComponent, discountCards } from './discount-card.component';

/** Lists loyalty rewards for this order. */
@Component({
  selector: 'app-reward-cards',
  templateUrl: './reward-cards.component.html',
  styleUrl: './offer-cards.component.scss',
  imports: [CarouselComponent, DiscountCardComponent, SvgIconComponent, TranslatePipe],
})
export class RewardCardsComponent {
  private readonly store = inject(StoreHandle);
  private readonly environment = inject(ENVIRONMENT);
  private readonly loyaltyActions = inject(LoyaltyActions);
  private readonly discountActions = inject(DiscountActions);
  private readonly eventStateActions = inject(EventStateActions);
  private readonly overlays = inject(OverlayService);
  private readonly changes = inject(BagChanges);
  private readonly user = this.store.appState.authentication;
  private readonly basket = this.store.appState.basket;

  private readonly loaded = resource({
    params: () => {
      const id = this.user()?.userguid;
      const restaurant = this.basket()?.vendorid;
      return id && restaurant && `${id} ${restaurant}`;
    },
    loader: async () => {
      await this.loyaltyActions.getRewards();
      return this.store.getValue().appState.rewards ?? [];
    },
  });
  protected readonly rewards = computed(() => (this.loaded.hasValue() ? this.loaded.value() : []));
  private readonly applied = computed(() => this.basket()?.appliedrewards ?? []);

  protected readonly isHindered = computed(
    () => !!this.basket()?.coupon && !this.environment.canCombineCouponsWithRewards,
  );
  protected readonly busy = signal(false);
  protected readonly stacks = !!this.environment.canStackRewards;
  protected readonly carousel = discountCards;

  protected countOf({ reference }: LoyaltyReward): number {
    return this.applied().filter((applied) => applied.reference === reference).length;
  }

  protected pictureOf(reward: LoyaltyReward): string {
    const { emptyProductImage } = this.environment;
    return reward.getImageUri() || reward.loyaltyProviderImageUrl || emptyProductImage;
  }

  protected async setCount(reward: LoyaltyReward, count: number): Promise<void> {
    if (this.busy()) return;
    this.busy.set(true);
    const isAdded = count > this.countOf(reward);
    const before = this.applied();
    try {
      await this.changes.during(this.change(reward, count));
      if (isAdded) this.tellAdded(reward);
    } catch (failure) {
      if (isAdded && breaksRule(failure)) {
        await this.takeBack(reward, before).catch(() => undefined);
      }
      await this.overlays.alertFailure(failure);
    } finally {
      this.busy.set(false);
    }
  }

  /** Replaces the applied reward, unless the brand allows several. */
  private async change(reward: LoyaltyReward, quantity: number): Promise<void> {
    await this.changes.waitUntilDone();
    if (!quantity) {
      await this.discountActions.removeReward(reward);
      return;
    }
    if (!this.stacks) {
      for (const other of this.applied()) await this.discountActions.removeReward(other);
    }
    const others = this.rewards().filter((other) => other !== reward && this.countOf(other));
    await this.discountActions.applyRewards([
      ...others.map((other) => ({ reward: other, quantity: this.countOf(other) })),
      { reward, quantity },
    ]);
  }

  private tellAdded(reward: LoyaltyReward): void {
    this.eventStateActions.discountAdded({
      discount_event: 'reward_applied',
      discount_name: reward.getName(),
      discount_amount: this.basket()?.discount,
      loyalty_value: reward.meta_data,
    });
  }

  /**
   * Removes a reward that breaks a rule, because the platform would reject the order with it. Applies
   * the rewards again that it replaced.
   */
  private async takeBack(reward: LoyaltyReward, before: LoyaltyReward[]): Promise<void> {
    if (this.countOf(reward)) await this.discountActions.removeReward(reward);
    if (!before.length || this.applied().length) return;
    await this.discountActions.applyRewards(before.map((reward) => ({ reward, quantity: 1 })));
  }
}

/** Whether a reward's conditions aren't met. Only the text of the platform's error shows this. */
function breaksRule(failure: unknown): boolean {
  return /reward|one product|unable/i.test(readFailure(failure).message);
}
