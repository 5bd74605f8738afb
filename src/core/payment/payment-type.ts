/** Types of payment methods at checkout. */
export const PaymentType = {
  CreditCard: 'creditcard',
  GiftCard: 'giftcard',
  PayInStore: 'payinstore',
  /** Paid through the Apple Pay service. */
  External: 'external',
  Prepaid: 'prepaid',
} as const;

export type PaymentType = (typeof PaymentType)[keyof typeof PaymentType];
