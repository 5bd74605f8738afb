import { BaseModel, DataOf, unset } from '../record/base-model';
import { formatExpiration } from './billing-account';
import type { PaymentType } from './payment-type';

/** A payment method that the platform offers for a basket. */
export class BillingScheme extends BaseModel {
  id: number = unset;
  name = '';
  type: PaymentType = unset;
  cancheckbalance = true;
  supportsfulladdresscollection = true;
  supportssaveonfile = true;
  /** Whether the card is entered with Olo Pay, even if the restaurant uses another provider. */
  declare supportsolopay?: boolean;
  billingsettings: BillingSetting[] = [];
  fields: BillingField[] = [];
  accounts: BillingSchemeAccount[] = [];

  constructor(data?: DataOf<BillingScheme>) {
    super();
    this.initialize(data, {
      billingsettings: BillingSetting,
      fields: BillingField,
      accounts: BillingSchemeAccount,
    });
  }
}

/** A saved card or gift card that can be used with a billing scheme. */
export class BillingSchemeAccount extends BaseModel {
  accountid: string | number = unset;
  accounttype = '';
  cardtype: string | null = null;
  cardsuffix: string | null = null;
  description: string | null = null;
  removable = true;
  expiration: string | null = null;
  isdefault = true;
  balance: GiftCardBalance | null = null;
  accountidstring: string | null = null;

  constructor(data?: DataOf<BillingSchemeAccount>) {
    super();
    this.initialize(data, { balance: GiftCardBalance });
    if (this.accountidstring) this.accountid = this.accountidstring;
    this.expiration = formatExpiration(this.expiration);
  }
}

export class GiftCardBalance extends BaseModel {
  success = false;
  balance: number = unset;
  message = '';

  constructor(data?: DataOf<GiftCardBalance>) {
    super();
    this.initialize(data);
  }
}

/** A field that the guest fills in for this payment method. */
export class BillingField extends BaseModel {
  name = '';
  type: string = unset;
  label = '';
  minlength = 0;
  maxlength = 0;
  isMandatory = true;

  constructor(data?: DataOf<BillingField>) {
    super();
    this.initialize(data);
  }
}

export class BillingSetting extends BaseModel {
  name = '';
  value: string | null = null;

  constructor(data?: DataOf<BillingSetting>) {
    super();
    this.initialize(data);
  }
}
