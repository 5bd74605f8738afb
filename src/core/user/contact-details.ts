import { BaseModel } from '../record/base-model';

/**
 * A guest's contact details, with the field names of the account pages. `Profile` can be created
 * from them.
 */
export class ContactDetails extends BaseModel {
  contactnumber: string | null = null;
  emailaddress: string | null = null;
  firstname: string | null = null;
  lastname: string | null = null;
  zip: string | null = null;
  birthday: string | null = null;
  favorite_location_1: string | null = null;
  accepted_terms: boolean | string | null = null;

  declare anniversary?: string | null;
  declare opted_in?: boolean | null;
  declare marketing_email_subscription?: boolean | null;
  declare marketing_pn_subscription?: boolean | null;
  declare marketingsms?: boolean | null;
  declare terms_accept_date?: boolean | string | null;
  declare favourite_location_ids?: string | null;
  declare favouriteLocationIds?: string | null;
  declare favouriteLocationExtrefs?: string | null;
  declare mfaDeliveryPreference?: string | null;
  declare mfaOptIn?: boolean | null;
  declare apn_token?: string | null;
  declare gcm_token?: string | null;
  declare gcm_token_readability?: boolean | null;
  declare profile_field_answers?: unknown;
  declare cuvel?: object | null;
  /** The ordering platform's name for the phone number. */
  declare contactdetails?: string | null;

  constructor(data?: Partial<ContactDetails> | ContactSource | null) {
    super();
    if (!data) return;
    this.initialize(isSource(data) ? data.toContactDetails() : data);
    if (this.contactdetails) this.contactnumber = this.contactdetails;
  }
}

/** Users from loyalty and identity providers, which have different field names. */
export interface ContactSource {
  toContactDetails(): Partial<ContactDetails>;
}

function isSource(data: object): data is ContactSource {
  return 'toContactDetails' in data;
}

/** The ordering platform's contact details, which is only the phone number. */
export class UserContactDetails extends BaseModel {
  contactdetails: string | null = null;

  constructor(data?: Partial<UserContactDetails>) {
    super();
    this.initialize(data);
  }
}
