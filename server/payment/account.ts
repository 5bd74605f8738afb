/*
 * Lists a user's saved cards with the balance of each gift card looked up at the time of the call.
 * The balance also tells the kinds apart: undefined means a credit card, a number means a gift
 * card.
 */
import type { Platform } from '../platform/platform.ts';
import type { SavedCard } from '../saved/saved-table.ts';
import type { User } from '../users/user.ts';

/** Returns a user's saved cards as the app reads them. Leaves out empty gift cards. */
export function accountsOf(platform: Platform, user: User | undefined) {
  if (!user) return [];
  return platform.saved.ofUser(user).cards.flatMap((card) => {
    const balance = balanceOf(platform, card);
    // Compares with 0 exactly, since a credit card's undefined balance must stay in the list.
    return balance === 0 ? [] : showAccount(card, balance);
  });
}

function balanceOf(platform: Platform, { giftCardNumber }: SavedCard): number | undefined {
  if (!giftCardNumber) return undefined;
  // A gift card that is not found counts as empty, so `accountsOf` leaves it out.
  return platform.payments.giftCards.find(giftCardNumber)?.balance ?? 0;
}

function showAccount(card: SavedCard, balance: number | undefined) {
  const { accountid, cardtype, cardsuffix, isdefault, expires = null } = card;
  return {
    accountid,
    ...(typeof accountid === 'string' && { accountidstring: accountid }),
    accounttype: balance === undefined ? 'creditcard' : 'giftcard',
    cardtype,
    cardsuffix,
    description: `${cardtype} ${cardsuffix}`,
    expiration: expires,
    removable: true,
    isdefault,
    balance: balance === undefined ? null : { balance, message: '' },
  };
}
