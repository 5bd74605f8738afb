import { type Static, Type } from 'typebox';

const Text = Type.Optional(Type.Union([Type.String(), Type.Null()]));
const NumberOrText = Type.Optional(Type.Union([Type.Number(), Type.String(), Type.Null()]));
const FlagOrText = Type.Optional(Type.Union([Type.Boolean(), Type.String(), Type.Null()]));

/** One way to pay among those of a submission. */
export const BillingAccount = Type.Object({
  billingmethod: Type.String(),
  amount: Type.Number({ minimum: 0 }),
  billingaccountid: Text,
  billingfields: Type.Optional(Type.Array(Type.Object({ name: Text, value: Text }))),
  cardnumber: Text,
  token: Text,
  cardtype: Text,
  cardlastfour: Text,
  expiryyear: NumberOrText,
  expirymonth: NumberOrText,
  saveonfile: FlagOrText,
});

/** What arrives with a submission. */
export const Payment = Type.Object({
  firstname: Text,
  lastname: Text,
  emailaddress: Text,
  contactnumber: Text,
  billingaccounts: Type.Optional(Type.Array(BillingAccount)),
  /** A wallet sends this in place of the accounts, and pays everything. */
  billingmethod: Text,
  cardtype: Text,
  cardlastfour: Text,
  /** The card-entry frame sends these two along. */
  card: Type.Optional(Type.Object({ number: Type.String(), cvv: Type.String() })),
  accessToken: Text,
});

export type BillingAccount = Static<typeof BillingAccount>;
export type Payment = Static<typeof Payment>;
