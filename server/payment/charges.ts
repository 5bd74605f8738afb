/*
 * Works out how an order's total is to be paid, and rejects the request with status 400 if a
 * payment can't be accepted. Wallet and prepaid requests become one charge for the whole total.
 * Otherwise the amounts must add up to the total, then each billing account goes through the check
 * for its method, and at the end gift card balances are compared with the combined plans. No
 * balance changes here: `submit` charges the cards with the returned plans, so a rejection leaves
 * nothing to undo.
 */
import { isDelivery } from '../baskets/times.ts';
import type { Basket } from '../baskets/basket.ts';
import type { Charge } from '../orders/stored-order.ts';
import { sum } from '../platform/money.ts';
import { PlatformError } from '../platform/platform-error.ts';
import type { Platform } from '../platform/platform.ts';
import type { User } from '../users/user.ts';
import { type Card, cardOf, checkCard, checkExpiry } from './cards.ts';
import type { GiftCard } from './gift-cards.ts';
import type { BillingAccount, Payment } from './payment.ts';

/** A payment that was checked, and the card to save with it. */
interface PlannedCharge extends Charge {
  keep?: { cardtype: string; cardsuffix: string; expires?: string; giftCardNumber?: string };
}

/** Checks all payments of an order without charging them. */
export function planCharges(
  platform: Platform,
  payment: Payment,
  basket: Basket,
  user: User | undefined,
): PlannedCharge[] {
  const restaurant = platform.restaurants.find(basket.vendorid);
  const today = platform.restaurants.now(restaurant);

  if (payment.billingmethod === 'digitalwallet') {
    checkCard({ cardtype: payment.cardtype ?? '', cardsuffix: payment.cardlastfour ?? '' });
    return [{ amount: basket.total }];
  }
  if (payment.billingmethod === 'prepaid' && payment.prepaidtransactionid) {
    return [{ amount: basket.total }];
  }
  const accounts = payment.billingaccounts ?? [];
  // `sum` rounds to cents, so 0.1 and 0.2 match a total of 0.3. Without accounts the sum is 0,
  // which passes only for a total of 0.
  if (sum(accounts.map(({ amount }) => amount)) !== basket.total) {
    throw rejection(`The payments do not add up to $${basket.total.toFixed(2)}.`);
  }
  if (accounts.length > 1 && !restaurant.supportssplitpayments) {
    throw rejection(`${restaurant.name} takes one payment for an order.`);
  }
  const plans = accounts.map((account) => planOf(account));
  // Needs the finished plans, because one card can pay twice: two payments of 20 each fit a
  // balance of 25, but not together.
  checkGiftCards(platform, plans);
  return plans;

  function planOf(account: BillingAccount): PlannedCharge {
    const { amount, billingmethod } = account;
    switch (billingmethod) {
      case 'billingaccount':
        return { amount, ...savedAccount(account.billingaccountid) };
      case 'storedvalue':
        return { amount, ...giftCard(account) };
      case 'cash':
        checkPayInStore();
        return { amount };
      case 'creditcard':
      case 'creditcardtoken':
        return { amount, ...newCard(account) };
      default:
        throw rejection('This way to pay is not known here.');
    }
  }

  function savedAccount(
    accountId: BillingAccount['billingaccountid'],
  ): Omit<PlannedCharge, 'amount'> {
    const saved =
      user && platform.saved.ofUser(user).cards.find((one) => one.accountid === accountId);
    if (!saved) throw rejection('This card is not saved any more.');
    if (saved.expires) checkExpiry(saved.expires, today);
    // A saved gift card passes its number on, so that its balance is checked and charged like that
    // of an entered one.
    const { accountid, giftCardNumber } = saved;
    return giftCardNumber ? { accountId: accountid, giftCardNumber } : { accountId: accountid };
  }

  function giftCard({
    billingfields = [],
    saveonfile,
  }: BillingAccount): Omit<PlannedCharge, 'amount'> {
    const field = (name: string) => billingfields.find((one) => one.name === name)?.value ?? '';
    // The lookup ignores spaces. Returning the card's own `number` below lets `checkGiftCards`
    // group payments whose numbers were typed differently.
    const card = platform.payments.giftCards.findWithPin(field('number'), field('pin'));
    if (!card) throw rejection('The number or the PIN of the gift card is wrong.');
    return {
      giftCardNumber: card.number,
      ...(isOn(saveonfile) && { keep: keepable(card) }),
    };
  }

  function newCard(account: BillingAccount): Omit<PlannedCharge, 'amount'> {
    const card = cardFrom(account);
    if (!card) throw rejection('Please check the card number.');
    checkCard(card);
    // Year 2029 and month 5 give "2029-05". Without the zero, `checkExpiry` would reject the date,
    // as it does if the year or month is missing.
    const expires = `${account.expiryyear}-${`${account.expirymonth}`.padStart(2, '0')}`;
    checkExpiry(expires, today);
    return isOn(account.saveonfile) ? { keep: { ...card, expires } } : {};
  }

  /**
   * Finds the entered card. Depending on the card-entry product, the app sends a token with the
   * card's details, the card number next to the accounts, or a token of the vault.
   */
  function cardFrom(account: BillingAccount): Card | undefined {
    if (account.billingmethod === 'creditcardtoken') {
      const { token, cardtype, cardlastfour } = account;
      return token && cardtype && cardlastfour ? { cardtype, cardsuffix: cardlastfour } : undefined;
    }
    // The request has one `card` for all its accounts, and it takes precedence over their
    // `cardnumber`, which is looked up as a vault token.
    if (payment.card) return cardOf(payment.card.number);
    return platform.payments.findCardByToken(account.cardnumber ?? '');
  }

  function checkPayInStore(): void {
    const { maximumpayinstoreorder: most, house } = restaurant;
    if (!house.payment.payInStore) throw rejection(`${restaurant.name} takes no payment in store.`);
    // The limit applies to the subtotal of the whole order, even if cash pays only a part. With a
    // limit of 100, a subtotal of 100 still passes. A limit of 0 counts as no limit.
    if (most && basket.subtotal > most && !isDelivery(basket.deliverymode)) {
      throw rejection(`You can pay up to $${most.toFixed(2)} in store.`);
    }
  }
}

/** Throws if a gift card's balance is too low for all payments made with it. */
function checkGiftCards(platform: Platform, plans: PlannedCharge[]): void {
  for (const number of new Set(plans.flatMap(({ giftCardNumber }) => giftCardNumber ?? []))) {
    const own = plans.filter(({ giftCardNumber }) => giftCardNumber === number);
    const balance = platform.payments.giftCards.find(number)?.balance ?? 0;
    if (sum(own.map(({ amount }) => amount)) > balance) {
      throw rejection('There is not enough money on the gift card.');
    }
  }
}

function keepable({ number }: GiftCard) {
  return { cardtype: 'Gift Card', cardsuffix: number.slice(-4), giftCardNumber: number };
}

/** Some forms send a checkbox as text. */
function isOn(tick: boolean | string | null | undefined): boolean {
  return tick === true || tick === 'true';
}

function rejection(message: string): PlatformError {
  return new PlatformError(400, message);
}
