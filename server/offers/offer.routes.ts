/*
 * Registers the HTTP routes through which the app reads offers and puts rewards on a basket.
 * Offers and the fixed reward table are reshaped into the field names that the app reads. Changes
 * go through `platform.baskets.change`, whose callback edits the basket's list of reward ids. A
 * basket holds either a promo code or rewards, and the reward side of that rule is enforced here.
 */
import { Type } from 'typebox';
import { originOf } from '../platform/origin.ts';
import { PlatformError } from '../platform/platform-error.ts';
import type { Platform } from '../platform/platform.ts';
import { momentFrom } from '../platform/moment.ts';
import type { Server } from '../platform/server.ts';
import { requireUser, userPaths } from '../users/user.ts';
import { type Offer, rewards } from './offer-table.ts';
import { appliedId, showReward } from './show-reward.ts';

const BasketPath = Type.Object({ id: Type.String() });

/** The user's offers, and the rewards of the ordering service. */
export function offerRoutes(server: Server, platform: Platform): void {
  server.get('/sparkfly/offers', async (request) => {
    const offers = platform.offers.offersOf(requireUser(request));
    // Without offers the answer is an empty object, so the key `offer_states` is missing rather
    // than an empty list.
    if (!offers.length) return {};
    return {
      offer_states: offers.map((offer) => ({
        offer_state: showOffer(
          offer,
          platform.clock.now(),
          `${originOf(request)}/images/${offer.picture}`,
        ),
        errors: offer.errors ?? [],
      })),
    };
  });

  for (const path of userPaths) {
    server.get(`${path}/qualifyingrewards`, async (request) => {
      requireUser(request);
      return { rewards: rewards.map((reward) => showReward(reward)) };
    });
  }

  server.get(
    '/olo/baskets/:id/loyaltyrewards/qualifying',
    { schema: { params: BasketPath } },
    async ({ params }) => ({ rewards: rewardsFor(params.id) }),
  );

  server.route({
    method: ['GET', 'POST'],
    url: '/olo/baskets/:id/loyaltyschemes',
    schema: { params: BasketPath },
    handler: async ({ params }) => ({
      schemes: [{ id: 1, membership: { membershipnumber: 'M1', rewards: rewardsFor(params.id) } }],
    }),
  });

  server.put(
    '/olo/baskets/:id/loyaltyrewards/byref',
    {
      schema: { params: BasketPath, body: Type.Object({ references: Type.Array(Type.String()) }) },
    },
    async ({ params, body, user }) =>
      platform.baskets.change(params.id, user, (basket) => {
        // The counterpart of the check in `findProblem`, which refuses a promo code while rewards
        // are applied.
        if (basket.coupon) {
          throw new PlatformError(400, 'A reward cannot be combined with a promo code.');
        }
        // Replaces the earlier rewards instead of adding to them. An unknown reference throws
        // before the assignment, so the basket keeps its old list.
        basket.rewardIds = body.references.map(rewardId);
      }),
  );

  server.delete(
    '/olo/baskets/:id/loyaltyrewards/:rewardId',
    { schema: { params: Type.Object({ id: Type.String(), rewardId: Type.String() }) } },
    async ({ params, user }) =>
      platform.baskets.change(params.id, user, (basket) => {
        // The path carries the id of the applied reward as text, which is the table id plus 100.
        // Reward 1 is removed with `101`, and an id that matches nothing leaves the list
        // unchanged.
        basket.rewardIds = basket.rewardIds.filter((id) => `${appliedId(id)}` !== params.rewardId);
      }),
  );

  function rewardsFor(basketId: string) {
    const { rewardIds } = platform.baskets.find(basketId);
    return rewards.map((reward) => showReward(reward, rewardIds.includes(reward.id)));
  }
}

function rewardId(reference: string): number {
  const reward = rewards.find((one) => one.reference === reference);
  if (!reward) throw new PlatformError(400, 'This reward is not available.');
  return reward.id;
}

function showOffer(offer: Offer, now: number, picture: string) {
  // `endsAt` is the first moment at which the offer no longer holds, so one millisecond is taken
  // off to get the last valid day. An end at midnight on April 1 becomes March 31.
  const lastDay = new Date(momentFrom(offer.endsAt, now) - 1).toISOString().slice(0, 10);
  return {
    offer_id: `of-${offer.code}`,
    credential_identifier: offer.code,
    offer_short_name: offer.name,
    offer_description: offer.description,
    ...(offer.terms && { offer_terms_and_conditions: offer.terms }),
    expires_at: `${lastDay}T00:00:00`,
    offer_campaign_tags: offer.tags,
    offer_campaign_name: 'Spring',
    campaign_xid: 'spring',
    offer_mobile_thumb_url: picture,
    offer_web_thumb_url: picture,
    offer_mobile_image_url: picture,
    offer_web_image_url: picture,
  };
}
