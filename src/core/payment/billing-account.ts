/*
 * Turns a saved account into a record and then adjusts two copied fields: a string form of the id
 * takes the place of `accountid`, and the expiration gets the format of a card. Both steps must
 * follow `initialize`, which would overwrite them.
 */
import { BaseModel, DataOf, unset } from '../record/base-model';

/** A saved card or gift card of the user. */
export class BillingAccount extends BaseModel {
  accountid: string | number = unset;
  accounttype = '';
  cardtype: string | null = null;
  cardsuffix: string | null = null;
  description: string | null = null;
  removable: boolean | null = null;
  expiration: string | null = null;
  isdefault = false;
  balance: BillingAccountBalance | null = null;
  accountidstring: string | null = null;

  constructor(data?: DataOf<BillingAccount>) {
    super();
    this.initialize(data, { balance: BillingAccountBalance });
    if (this.accountidstring) this.accountid = this.accountidstring;
    this.expiration = formatExpiration(this.expiration);
  }
}

/** Changes "2027-04" to "04/27", as on the card. */
export function formatExpiration(expiration: string | null): string | null {
  // Text in another form, such as "04/27", passes through unchanged, so a record can be copied
  // without garbling its date. Null and an empty string are returned as they are.
  return expiration && expiration.replace(/^\d\d(\d\d)-(\d\d)$/, '$2/$1');
}

export class BillingAccountBalance extends BaseModel {
  balance: number | null = null;
  success: boolean | null = null;
  message: string | null = null;

  constructor(data?: DataOf<BillingAccountBalance>) {
    super();
    this.initialize(data);
  }
}
