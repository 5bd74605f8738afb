/*
 * Describes a payment confirmed in a wallet, and converts a basket's dollars into the labeled
 * cents that a sheet lists.
 */
import type { Basket } from '../../core/basket/basket';
import type { DigitalWallet } from '../../core/payment/digital-wallet';
import type { ApplePayData } from '../../core/payment/payment-data';
import { translate } from '../../core/texts/translate';

/** The payment that the guest confirmed in a wallet. */
export interface WalletPayment {
  /** The bag that the sheet showed. */
  basket: Basket;
  wallet: DigitalWallet;
  card: Pick<
    ApplePayData,
    'token' | 'cardtype' | 'cardlastfour' | 'expiryyear' | 'expirymonth' | 'zip'
  >;
}

/** What the browser's sheet lists above the total, in cents. */
export function displayItems(basket: Basket): { label: string; amount: number }[] {
  const { coupondiscount = 0, discount, coupon, fees = [] } = basket;
  // These costs are listed only if they are above zero. With a coupon, the general discount counts
  // as 0, so that the same reduction isn't listed twice.
  const other = [
    { label: translate('Common.Labels.delivery_fee'), amount: basket.customerhandoffcharge },
    ...fees.map(({ description, amount }) => ({ label: description, amount })),
    { label: translate('Common.Labels.Tip'), amount: basket.tip },
    { label: translate('Common.Labels.promo_discount'), amount: coupondiscount },
    {
      label: translate('Common.Labels.Discount'),
      amount: coupondiscount || coupon ? 0 : discount,
    },
  ];
  // Subtotal and tax skip the filter and stay even at 0.
  return [
    { label: translate('Common.Labels.Subtotal'), amount: basket.subtotal },
    { label: translate('Common.Labels.Tax'), amount: basket.salestax ?? 0 },
    ...other.filter(({ amount }) => amount > 0),
  ].map(({ label, amount }) => ({ label, amount: toCents(amount) }));
}

export function toCents(dollars: number): number {
  // Rounds away the errors of binary fractions: `100 * 1.1` gives 110.00000000000001, which
  // becomes 110.
  return Math.round(100 * dollars);
}
