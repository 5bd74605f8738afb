import { type Static, Type } from 'typebox';
import { MaybeText } from '../platform/maybe-text.ts';

const NumberOrText = Type.Optional(Type.Union([Type.Number(), Type.String(), Type.Null()]));
const FlagOrText = Type.Optional(Type.Union([Type.Boolean(), Type.String(), Type.Null()]));

/** One way to pay among those of a submission. */
export const BillingAccount = Type.Object({
  billingmethod: Type.String(),
  amount: Type.Number({ minimum: 0 }),
  billingaccountid: MaybeText,
  billingfields: Type.Optional(Type.Array(Type.Object({ name: MaybeText, value: MaybeText }))),
  cardnumber: MaybeText,
  token: MaybeText,
  cardtype: MaybeText,
  cardlastfour: MaybeText,
  expiryyear: NumberOrText,
  expirymonth: NumberOrText,
  saveonfile: FlagOrText,
});

/** What arrives with a submission. */
export const Payment = Type.Object({
  firstname: MaybeText,
  lastname: MaybeText,
  emailaddress: MaybeText,
  contactnumber: MaybeText,
  billingaccounts: Type.Optional(Type.Array(BillingAccount)),
  /** A wallet sends this in place of the accounts, and pays everything. */
  billingmethod: MaybeText,
  cardtype: MaybeText,
  cardlastfour: MaybeText,
  /** A prepaid provider has taken the money already. */
  prepaidtransactionid: MaybeText,
  /** The card-entry frame sends these two along. */
  card: Type.Optional(Type.Object({ number: Type.String(), cvv: Type.String() })),
  accessToken: MaybeText,
});

export type BillingAccount = Static<typeof BillingAccount>;
export type Payment = Static<typeof Payment>;
