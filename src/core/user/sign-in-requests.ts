// Request bodies for signing in. The class names contain the service.
import { BaseModel } from '../record/base-model';

/**
 * Defines what is sent to each service when a guest signs in. Each constructor passes its data to
 * `initialize()`, and declared fields start as null, so a field that isn't supplied is still
 * present in the body.
 */
export class Login extends BaseModel {
  /** The email address. */
  login: string | null = null;
  password: string | null = null;

  constructor(data?: Partial<Login>) {
    super();
    // Must be called here and not in the base constructor: the field initializers run after
    // `super()` and would reset the copied values to null.
    this.initialize(data);
  }
}

export class PunchhLogin extends BaseModel {
  code: string | null = null;
  email: string | null = null;
  password: string | null = null;

  constructor(data?: Partial<PunchhLogin>) {
    super();
    this.initialize(data);
  }
}

export class SessionmLogin extends BaseModel {
  code: string | null = null;
  email: string | null = null;
  password: string | null = null;

  constructor(data?: Partial<SessionmLogin>) {
    super();
    this.initialize(data);
  }
}

/**
 * Unlike the other logins, this takes no email or password, only a code.
 */
export class ThanxLogin extends BaseModel {
  code: string | null = null;

  constructor(data?: Partial<ThanxLogin>) {
    super();
    this.initialize(data);
  }
}

export class CognitoLogin extends BaseModel {
  code: string | null = null;
  email: string | null = null;
  password: string | null = null;
  /** The result of the captcha. */
  response: string | null = null;

  constructor(data?: Partial<CognitoLogin>) {
    super();
    this.initialize(data);
  }
}

export class SocialAuthRequest extends BaseModel {
  provider: string | null = null;
  providertoken: string | null = null;
  provideruserid: string | null = null;
  contactnumber: string | null = null;
  basketid: string | null = null;
  authtoken: string | null = null;

  constructor(data?: Partial<SocialAuthRequest>) {
    super();
    this.initialize(data);
  }
}

/** The response of Sign in with Apple, copied unchanged. */
export class AppleSignInUser extends BaseModel {
  /**
   * Accepts any object because the class declares no fields, so it adds no null defaults to
   * Apple's data.
   */
  constructor(data?: object) {
    super();
    this.initialize(data);
  }
}
