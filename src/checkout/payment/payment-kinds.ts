import type { PaymentType } from '../../core/payment/payment-type';

interface PaymentKind {
  /** A translation key. */
  name: string;
  icon: string;
  /** The platform's name for it in an order's payments. */
  billingmethod: string;
  /** Takes the money before there is an order: see `ProviderCheckout`. */
  hasProviderCheckout: boolean;
}

export const paymentKinds: Record<PaymentType, PaymentKind> = {
  creditcard: {
    name: 'Common.Labels.Payment.add_credit_debit_card',
    icon: '16-credit-card',
    billingmethod: 'creditcard',
    hasProviderCheckout: false,
  },
  giftcard: {
    name: 'Common.Labels.Payment.gift_card',
    icon: '32-giftcard',
    billingmethod: 'storedvalue',
    hasProviderCheckout: false,
  },
  payinstore: {
    name: 'Common.Labels.pay_in_store',
    icon: '24-tip',
    billingmethod: 'cash',
    hasProviderCheckout: false,
  },
  external: {
    name: 'Apple Pay',
    icon: 'apple',
    billingmethod: 'digitalwallet',
    hasProviderCheckout: true,
  },
  prepaid: {
    name: 'Common.Labels.Payment.prepaid',
    icon: '32-payment',
    billingmethod: 'prepaid',
    hasProviderCheckout: true,
  },
};
