import type { BillingAccount } from '../core/payment/billing-account';
import { PaymentType } from '../core/payment/payment-type';
import { translate } from '../core/texts/translate';
import { paymentKinds } from './payment/payment-kinds';

type Saved = Pick<BillingAccount, 'accounttype' | 'cardtype' | 'cardsuffix'>;

const brandsWithIcon = ['visa', 'mastercard', 'amex', 'discover'];

/** Returns kind, name and icon of a saved card: "Credit (ending in 1234)". */
export function describeSavedCard(
  { accounttype, cardtype, cardsuffix }: Saved,
  giftCardTypes: string[],
) {
  const type = accounttype.toLowerCase();
  const ending = cardsuffix?.trim().slice(-4);
  const named = (key: string) =>
    translate(key) + (ending ? ` (${translate('Common.Labels.ending_in')} ${ending})` : '');

  // The platform calls gift cards by the names of their schemes.
  if (type.includes('gift card') || giftCardTypes.some((name) => name.toLowerCase() === type)) {
    const { name, icon } = paymentKinds.giftcard;
    return { kind: PaymentType.GiftCard, name: named(name), icon };
  }
  const brand = cardtype?.toLowerCase() ?? '';
  return {
    kind: PaymentType.CreditCard,
    name: named(cardTypeLabel(type) ?? (cardtype || 'Common.Labels.Payment.Existing_Card')),
    icon: brandsWithIcon.includes(brand) ? `24-${brand}-card` : paymentKinds.creditcard.icon,
  };
}

/** Returns a gift card's balance. If the platform can't read it, it sends 0 without `success`. */
export function knownBalance(saved: BillingAccount['balance']): number | undefined {
  const { balance, success } = saved ?? {};
  return success === false && !balance ? undefined : (balance ?? undefined);
}

function cardTypeLabel(type: string): string | undefined {
  if (!type) return undefined;
  return type === PaymentType.CreditCard
    ? 'Common.Labels.Payment.credit'
    : 'Common.Labels.Payment.debit';
}
