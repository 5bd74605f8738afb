import type { RewardRow } from './offer-table.ts';

/** Returns a reward as the app reads it. */
export function showReward({ id, reference, label, description }: RewardRow, applied = false) {
  return {
    rewardid: id,
    membershipid: 1,
    reference,
    label,
    description,
    fineprint: 'One per order.',
    imageurl: null,
    expirationdate: '20261231 00:00',
    applied,
    meta_data: null,
  };
}

/** Returns a reward on a basket, where it has an id of its own. */
export function showAppliedReward(reward: RewardRow) {
  return { ...showReward(reward, true), rewardid: appliedId(reward.id) };
}

export function appliedId(rewardId: number): number {
  return rewardId + 100;
}
