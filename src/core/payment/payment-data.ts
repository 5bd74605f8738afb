/*
 * Models payment data in two shapes: one with a list of partial payments, which hold their own
 * billing fields, and a flat one for wallets. The constructors copy the data over the defaults and
 * turn nested lists into records. Fields marked `declare` have no default, so they don't exist on
 * a record until the data has a value other than null for them.
 */
import { BaseModel, DataOf } from '../record/base-model';

/** The payment data that is sent to place an order. */
export class PaymentData extends BaseModel {
  firstname: string | null = null;
  lastname: string | null = null;
  emailaddress: string | null = null;
  contactnumber: string | null = null;
  reference = '';
  orderref = '';
  /**
   * `isPlacedBy` looks for 'user' before it compares contact details, so this default leads to the
   * comparison.
   */
  usertype = 'guest';
  billingaccounts: PaymentBillingAccount[] = [];
  saveonfile = false;
  authtoken: string | null = null;
  guestoptin = false;
  token = '';
  billingmethod = '';
  billingschemeid: number | null = null;
  cardtype = '';
  cardlastfour = '';
  expiryyear: string | null = null;
  expirymonth: string | null = null;
  zip = '';
  /** The amount that a prepaid provider charged. */
  declare cuvel?: { payment: { transactionId: string } };
  /**
   * While this is missing, `JSON.stringify` leaves the key out, whereas fields that default to
   * null are written as null.
   */
  declare prepaiddescription?: string;
  declare prepaidtransactionid?: string;

  constructor(data?: DataOf<PaymentData>) {
    super();
    // The constructor of each part builds its billing fields in turn. Parts that are already
    // records are kept, so a copy shares them with its source.
    this.initialize(data, { billingaccounts: PaymentBillingAccount });
  }
}

/** One part of a split payment. */
export class PaymentBillingAccount extends BaseModel {
  cardnumber: string | null = null;
  expiryyear: string | null = null;
  expirymonth: string | null = null;
  saveonfile = false;
  amount: number | null = null;
  tipportion = 0;
  streetaddress = '';
  streetaddress2 = '';
  city = '';
  state = '';
  zip: string | null = null;
  cvv: string | null = null;
  country: string | null = null;
  transactionid: string | null = null;
  /**
   * A null in the data keeps 'creditcard', because strings keep their default, but an empty string
   * replaces it.
   */
  billingmethod = 'creditcard';
  billingfields: PaymentBillingField[] = [];
  billingschemeid: number | null = null;
  declare billingaccountid?: string | number;
  declare token?: string;
  declare cardtype?: string;
  declare cardlastfour?: string;

  constructor(data?: DataOf<PaymentBillingAccount>) {
    super();
    this.initialize(data, { billingfields: PaymentBillingField });
  }
}

export class PaymentBillingField extends BaseModel {
  name: string | null = null;
  value: string | null = null;

  constructor(data?: DataOf<PaymentBillingField>) {
    super();
    this.initialize(data);
  }
}

/** The payment data of a wallet, which always pays the whole total. */
export class ApplePayData extends BaseModel {
  firstname: string | null = null;
  lastname: string | null = null;
  emailaddress: string | null = null;
  declare usertype?: string;
  /**
   * The type allows null, but a null in the data is skipped because the field has no default.
   */
  declare authtoken?: string | null;
  declare contactnumber?: string;
  declare cardnumber?: string;
  declare billingmethod?: string;
  declare digitalwallet?: { cardtype: string; cardlastfour: string };
  declare billingschemeid?: number;
  declare guestoptin?: boolean;
  /** The token of the card selected in the wallet. */
  declare token?: string;
  declare cardtype?: string;
  declare cardlastfour?: string;
  /**
   * A number here, but a string or null in `PaymentData`, so moving the expiry between the two
   * needs a conversion.
   */
  declare expiryyear?: number;
  declare expirymonth?: number;
  declare zip?: string | null;

  constructor(data?: DataOf<ApplePayData>) {
    super();
    // No record class is given for `digitalwallet`, so it remains the same plain object as in the
    // data.
    this.initialize(data);
  }
}
