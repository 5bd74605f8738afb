// What is sent to sign in. The class of a record names the service that it is meant for.
import { BaseModel } from '../record/base-model';

export class Login extends BaseModel {
  /** The e-mail address. */
  login: string | null = null;
  password: string | null = null;

  constructor(data?: Partial<Login>) {
    super();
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
  /** The answer to the bot challenge. */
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

/** The answer of Sign in with Apple, taken over as it is. */
export class AppleSignInUser extends BaseModel {
  constructor(data?: object) {
    super();
    this.initialize(data);
  }
}
