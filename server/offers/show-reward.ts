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
    expirationdate: null,
    applied,
    meta_data: null,
  };
}
