// Request bodies for creating or changing an account.
import { BaseModel } from '../record/base-model';

export class SignUp extends BaseModel {
  contactnumber: string | null = null;
  emailaddress: string | null = null;
  firstname: string | null = null;
  lastname: string | null = null;
  marketing_email_subscription = false;
  terms_and_conditions = false;
  password: string | null = null;

  constructor(data?: Partial<SignUp>) {
    super();
    this.initialize(data);
  }
}

export class PunchhSignUp extends BaseModel {
  declare user?: { email: string; password: string };

  constructor(data?: Partial<PunchhSignUp>) {
    super();
    this.initialize(data);
  }
}

export class SessionmSignUp extends BaseModel {
  declare user?: { password: string };

  constructor(data?: Partial<SessionmSignUp>) {
    super();
    this.initialize(data);
  }
}

export class PasswordChange extends BaseModel {
  newpassword: string | null = null;
  currentpassword: string | null = null;

  constructor(data?: Partial<PasswordChange>) {
    super();
    this.initialize(data);
  }
}

/** The data for setting a new password through a link in an email. */
export interface PasswordReset {
  /** The user's id, if the link contains it. */
  id?: string;
  verificationToken: string;
  password: string;
}

/** The CRM's part of a profile, sent in the field `cuvel`. */
export class ProfileExtras extends BaseModel {
  declare emailOptIn?: boolean | null;
  declare smsOptIn?: boolean | null;
  /** In the format "YYYY-MM-DD". */
  declare dob?: string | null;
  declare zipcode?: string | null;

  constructor(data?: Partial<ProfileExtras>) {
    super();
    this.initialize(data);
  }
}
