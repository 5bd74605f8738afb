import { BaseModel } from '../record/base-model';

/** The messages that a user allows. The ordering platform sends some flags as strings. */
export class ContactOptions extends BaseModel {
  followups = true;
  upsell = true;
  emailreceipts = true;
  optin: boolean | null = null;
  declare sms_opt_in?: boolean | null;

  constructor(
    data?: Partial<Record<'emailreceipts' | 'optin', boolean | string | null>> &
      Partial<Record<'followups' | 'upsell' | 'sms_opt_in', boolean | null>>,
  ) {
    super();
    this.initialize(data);
    for (const option of ['emailreceipts', 'optin'] as const) {
      if (this[option] != null) this[option] = String(this[option]) === 'true';
    }
  }
}

/** The options in the format that the settings page sends. */
export class ContactOptionsForm extends BaseModel {
  followups = true;
  upsell = true;
  emailreceipts = true;
  optin: boolean | null = null;
  declare sms_opt_in?: boolean | null;
  declare marketing_email_subscription?: boolean | null;
  declare marketing_pn_subscription?: boolean | null;

  constructor(data?: Partial<ContactOptionsForm>) {
    super();
    this.initialize(data);
  }
}
