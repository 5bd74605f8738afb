import type { Basket } from '../../core/basket/basket';
import type { Environment } from '../../core/config/environment.type';
import type { BillingScheme, BillingSchemeAccount } from '../../core/payment/billing-scheme';
import { DigitalWallet, walletOf } from '../../core/payment/digital-wallet';
import { PaymentType } from '../../core/payment/payment-type';
import { translate } from '../../core/texts/translate';
import { hasExpired } from '../expiry';
import { knownBalance, savedCard } from '../saved-card';
import { paymentKinds } from './payment-kinds';
import { choose, PaymentSource } from './payment-rules';

/** A way to pay that the guest can choose: a saved card, a new one, a gift card, or at the till. */
export interface PaymentMethod extends PaymentSource {
  id: string;
  /** "Credit (ending in 1234)" */
  name: string;
  icon: string;
  scheme: BillingScheme;
  /** What the guest has saved. */
  account?: BillingSchemeAccount;
}

/** More than any gift card holds: those that can't be read come last. */
const most = Number.MAX_VALUE;

/** What the guest pays on. */
interface Device {
  hasApplePay: boolean;
  hasPrepaid: boolean;
  isOwn: boolean;
}

/** The lines of each scheme: what is saved first, then a new way to pay. */
export function offeredMethods(
  schemes: BillingScheme[],
  basket: Basket,
  environment: Environment,
  device: Device,
): PaymentMethod[] {
  return schemes.flatMap((scheme) => {
    const saved = scheme.accounts
      .map((account) => savedLine(scheme, account, environment.giftCardTypes))
      .filter(({ id, kind, account, balance }) =>
        kind === PaymentType.GiftCard ? id && balance !== 0 : id && account.cardtype,
      )
      .sort((one, other) => (one.balance ?? most) - (other.balance ?? most));
    if (!isOffered(scheme, basket, environment, device)) return saved;
    const { name, icon } = paymentKinds[scheme.type];
    // What was typed for one bag must not wait for the next guest.
    const id = `${basket.id}-${scheme.id}`;
    return [
      ...saved,
      { id, kind: scheme.type, name: translate(name), icon, scheme, chosen: false },
    ];
  });
}

/**
 * Users begin with what they have marked as usual, guests with the first way to pay. `takesSaved`: so
 * do users who have marked nothing, if it is one that they have saved.
 */
export function chosenAtFirst(
  lines: PaymentMethod[],
  { isGuest, canSplit, takesSaved }: { isGuest: boolean; canSplit: boolean; takesSaved: boolean },
): PaymentMethod[] {
  const isUnread = ({ kind, balance }: PaymentMethod) =>
    kind === PaymentType.GiftCard && balance === undefined;
  const good = lines.filter((line) => !line.isExpired && !isUnread(line));
  const [first] = good;
  const usual = good.filter(({ isDefault }) => isDefault);
  const takesFirst = isGuest || (takesSaved && first?.account);
  const begin = first && !usual.length && takesFirst ? [first] : usual;
  return begin.reduceRight((all, { id }) => choose(all, id, canSplit), lines);
}

/** Gift cards are added by their number, and wallets have buttons of their own. */
function isOffered(
  scheme: BillingScheme,
  basket: Basket,
  environment: Environment,
  { hasApplePay, hasPrepaid, isOwn }: Device,
): boolean {
  switch (scheme.type) {
    case PaymentType.CreditCard:
      return environment.requirePCI;
    case PaymentType.PayInStore:
      return environment.production && isOwn && !isTooMuchForTill(basket);
    case PaymentType.External:
      return hasApplePay && walletOf(scheme) === DigitalWallet.ApplePay;
    case PaymentType.Prepaid:
      return hasPrepaid && !!environment.prepaidProvider;
    case PaymentType.GiftCard:
      return false;
  }
}

function isTooMuchForTill(basket: Basket): boolean {
  const most = basket.restaurant?.maximumpayinstoreorder;
  return basket.isPickup() && !!most && basket.subtotal > most;
}

function savedLine(scheme: BillingScheme, account: BillingSchemeAccount, giftCardTypes: string[]) {
  const card = savedCard(account, giftCardTypes);
  return {
    id: account.accountid,
    ...card,
    scheme,
    account,
    balance: knownBalance(account.balance),
    isDefault: account.isdefault,
    isExpired: card.kind === PaymentType.CreditCard && hasExpired(account.expiration ?? ''),
    chosen: false,
  };
}
