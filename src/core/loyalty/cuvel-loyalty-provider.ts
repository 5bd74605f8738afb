import { LoyaltyHistoryEvent } from './loyalty-history-event';
import { PurchasableRewardView } from './purchasable-reward-view';
import { RewardView } from './reward-view';

type Answer<Value> = Promise<Value | null> | Value | null;

/** The loyalty programme. An empty answer means that there is nothing of the kind. */
export abstract class CuvelLoyaltyProvider {
  abstract getLoyaltyProfile(user?: unknown, id?: string): Promise<object | null>;
  /** Whether a value is this provider's record of a user. */
  abstract checkProfileInstance(value: unknown): boolean;
  abstract getLoyaltyRewards(): Answer<RewardView[]>;
  abstract getWalletRewards(): Answer<RewardView[]>;
  abstract getPurchasableRewards(): Answer<PurchasableRewardView[]>;
  abstract purchaseReward(reward: PurchasableRewardView): Promise<unknown>;
  abstract getLoyaltyHistory(): Answer<LoyaltyHistoryEvent[]>;
}
