import type { Basket } from '../../core/basket/basket';
import type { Environment } from '../../core/config/environment.type';
import type { BillingScheme, BillingSchemeAccount } from '../../core/payment/billing-scheme';
import { PaymentType } from '../../core/payment/payment-type';
import { choose, Payer } from './payment-rules';

/** A way to pay that the guest can choose: a saved card, a new one, a gift card, or at the till. */
export interface PaymentLine extends Payer {
  id: string;
  scheme: BillingScheme;
  /** What the guest has saved. */
  account?: BillingSchemeAccount;
  /** The last digits of its number. */
  suffix?: string;
}

/** The lines of each scheme: what is saved first, then a new card or the till. */
export function offeredLines(
  schemes: BillingScheme[],
  basket: Basket,
  environment: Environment,
): PaymentLine[] {
  return schemes.flatMap((scheme) => {
    const saved = scheme.accounts
      .filter(({ accountid, cardtype, balance }) => accountid && (cardtype || balance?.balance))
      .sort((one, other) => (one.balance?.balance ?? 0) - (other.balance?.balance ?? 0))
      .map((account) => savedLine(scheme, account, environment.giftCardTypes));
    // What was typed for one bag must not wait for the next guest.
    const id = `${basket.id}-${scheme.id}`;
    const line = { id, kind: scheme.type, scheme, chosen: false };
    return isOffered(scheme, basket, environment) ? [...saved, line] : saved;
  });
}

/** Users begin with what they have marked as usual, guests with the first way to pay. */
export function chosenAtFirst(
  lines: PaymentLine[],
  { isGuest, canSplit }: { isGuest: boolean; canSplit: boolean },
): PaymentLine[] {
  const [first] = lines;
  const usual = lines.filter(({ isDefault }) => isDefault);
  const begin = first && !usual.length && (isGuest || first.account) ? [first] : usual;
  return begin.reduceRight((all, { id }) => choose(all, id, canSplit), lines);
}

/** Gift cards are added by their number, wallets have buttons of their own. */
function isOffered({ type }: BillingScheme, basket: Basket, environment: Environment): boolean {
  if (type === PaymentType.CreditCard) return environment.requirePCI;
  if (type !== PaymentType.PayInStore) return false;
  const most = basket.restaurant?.maximumpayinstoreorder;
  const isTooMuch = basket.isPickup() && !!most && basket.subtotal > most;
  return environment.production && !environment.isKiosk && !isTooMuch;
}

function savedLine(
  scheme: BillingScheme,
  account: BillingSchemeAccount,
  giftCardTypes: string[],
): PaymentLine {
  const isGiftCard = giftCardTypes.includes(account.accounttype);
  return {
    id: account.accountid,
    // A card of an unknown type is a card.
    kind: isGiftCard ? PaymentType.GiftCard : PaymentType.CreditCard,
    scheme,
    account,
    suffix: account.cardsuffix?.trim().slice(-4),
    balance: account.balance?.balance,
    isDefault: account.isdefault,
    chosen: false,
  };
}
