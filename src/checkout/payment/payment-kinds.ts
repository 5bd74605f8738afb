import type { PaymentType } from '../../core/payment/payment-type';

interface PaymentKind {
  /** The key of its text. */
  name: string;
  icon: string;
  /** How the platform calls it among the payments of an order. */
  billingmethod: string;
  /** Takes the money by itself, before there is an order: see `OwnCheckout`. */
  hasOwnCheckout: boolean;
}

/** Each kind of way to pay, as guests and the platform know it. */
export const paymentKinds: Record<PaymentType, PaymentKind> = {
  creditcard: {
    name: 'Common.Labels.Payment.add_credit_debit_card',
    icon: '16-credit-card',
    billingmethod: 'creditcard',
    hasOwnCheckout: false,
  },
  giftcard: {
    name: 'Common.Labels.Payment.gift_card',
    icon: '32-giftcard',
    billingmethod: 'storedvalue',
    hasOwnCheckout: false,
  },
  payinstore: {
    name: 'Common.Labels.pay_in_store',
    icon: '24-tip',
    billingmethod: 'cash',
    hasOwnCheckout: false,
  },
  external: {
    name: 'Apple Pay',
    icon: 'apple',
    billingmethod: 'digitalwallet',
    hasOwnCheckout: true,
  },
  prepaid: {
    name: 'Common.Labels.Payment.prepaid',
    icon: '32-payment',
    billingmethod: 'prepaid',
    hasOwnCheckout: true,
  },
};
