import { type Static, Type } from 'typebox';
import { MaybeText } from '../platform/maybe-text.ts';

const NumberOrText = Type.Optional(Type.Union([Type.Number(), Type.String(), Type.Null()]));
const FlagOrText = Type.Optional(Type.Union([Type.Boolean(), Type.String(), Type.Null()]));

/** One of an order's payments. */
export const BillingAccount = Type.Object({
  billingmethod: Type.String(),
  amount: Type.Number({ minimum: 0 }),
  billingaccountid: NumberOrText,
  billingfields: Type.Optional(Type.Array(Type.Object({ name: MaybeText, value: MaybeText }))),
  cardnumber: MaybeText,
  token: MaybeText,
  cardtype: MaybeText,
  cardlastfour: MaybeText,
  expiryyear: NumberOrText,
  expirymonth: NumberOrText,
  saveonfile: FlagOrText,
});

/** The body of a request that submits a basket. */
export const Payment = Type.Object({
  firstname: MaybeText,
  lastname: MaybeText,
  emailaddress: MaybeText,
  contactnumber: MaybeText,
  billingaccounts: Type.Optional(Type.Array(BillingAccount)),
  /** Sent by wallets instead of `billingaccounts`. A wallet always pays the full amount. */
  billingmethod: MaybeText,
  cardtype: MaybeText,
  cardlastfour: MaybeText,
  /** Set if a prepaid provider has already taken the money. */
  prepaidtransactionid: MaybeText,
  /** The card-entry frame adds these two. */
  card: Type.Optional(Type.Object({ number: Type.String(), cvv: Type.String() })),
  accessToken: MaybeText,
});

export type BillingAccount = Static<typeof BillingAccount>;
export type Payment = Static<typeof Payment>;
