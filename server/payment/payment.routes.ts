/*
 * Connects the payment URLs to the platform: listing payment methods, checking gift cards, handing
 * out tokens and submitting a basket. A checkout through the card-entry frame first requests a
 * checkout token for its basket and then sends it back in the body of the submission, where
 * `submit` looks it up. The handlers keep no state of their own.
 */
import { Type } from 'typebox';
import { MaybeText } from '../platform/maybe-text.ts';
import type { Platform } from '../platform/platform.ts';
import type { Server } from '../platform/server.ts';
import { Payment } from './payment.ts';
import { schemesAt } from './schemes.ts';
import { submit } from './submit.ts';

const ById = Type.Object({ id: Type.String() });

/** Payment methods, and the requests that turn a basket into an order. */
export function paymentRoutes(server: Server, platform: Platform): void {
  server.get(
    '/olo/baskets/:id/billingschemes',
    { schema: { params: ById } },
    async ({ params, user, originalUrl }) => {
      const { restaurantId, ownerId = '' } = platform.baskets.find(params.id);
      // Older versions of the app send no access token here, so use the basket's owner.
      const isOlder = originalUrl.startsWith('/api/baskets/');
      // The basket's owner decides which saved accounts an older app sees. A basket without an
      // owner is looked up with an empty id.
      const payer = isOlder ? platform.users.get(ownerId) : user;
      return { billingschemes: schemesAt(platform, restaurantId, payer) };
    },
  );

  // Only the beginning of `cardnumber` counts, so the answer is the same for a partly typed
  // number. It doesn't tell whether the card exists.
  server.post(
    '/olo/billingschemes/:schemeId/binvalidation',
    { schema: { body: Type.Object({ cardnumber: Type.String() }) } },
    async ({ body }) => ({ ispinrequired: platform.payments.giftCards.needsPin(body.cardnumber) }),
  );

  server.post(
    '/olo/baskets/:id/billingschemes/:schemeId/retrievebalance',
    { schema: { body: Type.Object({ cardnumber: Type.String(), pin: MaybeText }) } },
    async ({ body }) => {
      const card = platform.payments.giftCards.findWithPin(body.cardnumber, body.pin ?? '');
      // For a wrong number, return status 200 with `success: false`, which the app expects.
      return card
        ? { success: true, balance: card.balance, message: '' }
        : { success: false, balance: 0, message: 'The number or the PIN is wrong.' };
    },
  );

  // The token remembers the basket and the caller for two hours, so the later submission can find
  // the user without an access token.
  server.post(
    '/olo/baskets/:id/checkout',
    { schema: { params: ById } },
    async ({ params, user }) => ({
      accesstoken: platform.payments.createCheckoutToken(platform.baskets.find(params.id).id, user),
    }),
  );

  // An unknown transaction id gives an empty list, not an error.
  server.get(
    '/pci/tokens/:transactionId',
    { schema: { params: Type.Object({ transactionId: Type.String() }) } },
    async ({ params }) => platform.payments.tokensOf(params.transactionId),
  );

  // Each card-entry product uses its own URL for the same step.
  for (const path of [
    '/olo/baskets/:id/submit',
    '/olo/baskets/:id/submit/multiplepayments',
    '/pci/submit/:id',
  ]) {
    server.post(path, { schema: { params: ById, body: Payment } }, async ({ params, body, user }) =>
      submit(platform, params.id, body, user),
    );
  }

  const tippingOptions = {
    success: true,
    data: {
      pickup: [{ key: 10 }, { key: 15 }, { key: 20 }],
      delivery: [{ key: 15 }, { key: 18 }, { key: 20 }],
    },
  };
  for (const path of ['/:vendorId/tipping-options', '/tipping-options/default']) {
    server.get(path, async () => tippingOptions);
  }
}
