import type { Basket } from '../../core/basket/basket';
import type { Environment } from '../../core/config/environment.type';
import type { BillingScheme, BillingSchemeAccount } from '../../core/payment/billing-scheme';
import { DigitalWallet, walletOf } from '../../core/payment/digital-wallet';
import { PaymentType } from '../../core/payment/payment-type';
import { translate } from '../../core/texts/translate';
import { hasExpired } from '../expiry';
import { knownBalance, describeSavedCard } from '../saved-card';
import { paymentKinds } from './payment-kinds';
import { choose, PaymentSource } from './payment-rules';

/** A saved card, a new card, a gift card, payment in store or by a provider. */
export interface PaymentMethod extends PaymentSource {
  id: string;
  /** "Credit (ending in 1234)" */
  name: string;
  icon: string;
  scheme: BillingScheme;
  /** Set for saved cards. */
  account?: BillingSchemeAccount;
}

/** Sorts gift cards with unknown balance last. */
const most = Number.MAX_VALUE;

interface Device {
  hasApplePay: boolean;
  hasPrepaid: boolean;
  isOwn: boolean;
}

/** Returns the payment methods of each scheme: saved ones first, then a new one. */
export function offeredMethods(
  schemes: BillingScheme[],
  basket: Basket,
  environment: Environment,
  device: Device,
): PaymentMethod[] {
  return schemes.flatMap((scheme) => {
    const saved = scheme.accounts
      .map((account) => savedMethod(scheme, account, environment.giftCardTypes))
      .filter(({ id, kind, account, balance }) =>
        kind === PaymentType.GiftCard ? id && balance !== 0 : id && account.cardtype,
      )
      .sort((one, other) => (one.balance ?? most) - (other.balance ?? most));
    if (!isOffered(scheme, basket, environment, device)) return saved;
    const { name, icon } = paymentKinds[scheme.type];
    // The basket's id clears the form for the next basket, which may be another guest's.
    const id = `${basket.id}-${scheme.id}`;
    return [
      ...saved,
      { id, kind: scheme.type, name: translate(name), icon, scheme, chosen: false },
    ];
  });
}

/**
 * Preselects the default methods of a user, or the first method of a guest. With `takesSaved`,
 * users without defaults get the first method if it is a saved one.
 */
export function chooseDefaults(
  methods: PaymentMethod[],
  { isGuest, canSplit, takesSaved }: { isGuest: boolean; canSplit: boolean; takesSaved: boolean },
): PaymentMethod[] {
  const isUnread = ({ kind, balance }: PaymentMethod) =>
    kind === PaymentType.GiftCard && balance === undefined;
  const good = methods.filter((method) => !method.isExpired && !isUnread(method));
  const [first] = good;
  const usual = good.filter(({ isDefault }) => isDefault);
  const takesFirst = isGuest || (takesSaved && first?.account);
  const begin = first && !usual.length && takesFirst ? [first] : usual;
  return begin.reduceRight((all, { id }) => choose(all, id, canSplit), methods);
}

/** Leaves out new gift cards and wallets, which have their own buttons. */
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
      return environment.production && isOwn && !exceedsInStoreLimit(basket);
    case PaymentType.External:
      return hasApplePay && walletOf(scheme) === DigitalWallet.ApplePay;
    case PaymentType.Prepaid:
      return hasPrepaid && !!environment.prepaidProvider;
    case PaymentType.GiftCard:
      return false;
  }
}

function exceedsInStoreLimit(basket: Basket): boolean {
  const most = basket.restaurant?.maximumpayinstoreorder;
  return basket.isPickup() && !!most && basket.subtotal > most;
}

function savedMethod(
  scheme: BillingScheme,
  account: BillingSchemeAccount,
  giftCardTypes: string[],
) {
  const card = describeSavedCard(account, giftCardTypes);
  return {
    id: String(account.accountid ?? ''),
    ...card,
    scheme,
    account,
    balance: knownBalance(account.balance),
    isDefault: account.isdefault,
    isExpired: card.kind === PaymentType.CreditCard && hasExpired(account.expiration ?? ''),
    chosen: false,
  };
}
