import { BaseModel } from '../record/base-model';

/** What may be sent to a user. The ordering platform answers its flags as texts. */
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

/** The options as the settings page sends them. */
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
