import { Injectable } from '@angular/core';
import { CognitoResult, CognitoUser } from '../../core/loyalty/cognito-user';
import { PunchhAuthResponse } from '../../core/loyalty/punchh-auth-response';
import { PunchhUser } from '../../core/loyalty/punchh-user';
import { SessionmAuthResponse, SessionmUser } from '../../core/loyalty/sessionm-user';
import { BaseModel, DataOf } from '../../core/record/base-model';
import { ContactDetails } from '../../core/user/contact-details';
import { OAuthToken, OAuthTokenData } from '../../core/user/oauth-token';
import {
  CognitoLogin,
  PunchhLogin,
  SessionmLogin,
  SocialAuthRequest,
  ThanxLogin,
} from '../../core/user/sign-in-requests';
import {
  PasswordChange,
  PasswordReset,
  SessionmSignUp,
  SignUp,
} from '../../core/user/sign-up-requests';
import { User, UserData } from '../../core/user/user';
import { requireOk, OlderLoyaltyClient } from './older-loyalty-client';
import { recordOf } from './olo-users-client';

/** A new user in the format of Amazon Cognito's sign-up. */
export class CuvelUser extends BaseModel {
  /** The platform's extension block. */
  cuvel: object | null = null;
  /** The response to the bot challenge. */
  response: string | null = null;

  constructor(data: Record<string, unknown> = {}) {
    super();
    this.initialize({
      ...('marketing_email_subscription' in data && {
        optin: data['marketing_email_subscription'],
      }),
      ...('marketing_pn_subscription' in data && {
        marketingsms: data['marketing_pn_subscription'],
      }),
      ...data,
    });
  }
}

type CognitoResponse = UserData & {
  user?: UserData;
  cognito?: object;
  code?: string;
  confirmationCodeDestination?: string;
};

interface AzureUser {
  contactNumber?: string | null;
}

/**
 * Manages users at the services that older builds sign in with. `ssoProvider` names the service
 * that has the accounts.
 */
@Injectable({ providedIn: 'root' })
export class CuvelLegacyIDPService extends OlderLoyaltyClient {
  user(user: User): Promise<User> {
    return this.getUser(user);
  }

  getSalesForceProfile(id: string): Promise<unknown> {
    return this.direct('get', this.platform`/users/${id}`);
  }

  ravelliMigration(email: string): Promise<unknown> {
    return this.direct('post', this.platform`/ravelli/migration_user`, { body: { email } });
  }

  azureUserinfo(accessToken: string): Promise<AzureUser> {
    const { apiBaseUrl, azureUserinfoEndpoint } = this.environment;
    const headers = { Authorization: `Bearer ${accessToken}` };
    return this.direct('get', `${apiBaseUrl}${azureUserinfoEndpoint}`, { headers });
  }

  // Signing in

  /** Signs in at the service to which the class of the credentials belongs. */
  authenticate(credentials: object, challengeResponse?: string): Promise<User> {
    if (credentials instanceof ThanxLogin) return this.authenticateWithThanx(credentials);
    if (credentials instanceof SessionmLogin) return this.authenticateWithSessionm(credentials);
    if (credentials instanceof PunchhLogin)
      return this.authenticateWithPunchh(credentials, challengeResponse);
    if (credentials instanceof SocialAuthRequest) return this.authenticateWithSocial(credentials);
    if (credentials instanceof CognitoLogin) return this.authenticateWithCognito(credentials);
    return this.signInAtOlo(credentials, challengeResponse);
  }

  authenticateWithThanx({ code }: ThanxLogin): Promise<User> {
    const params = { redirect_uri: this.environment.thanxRedirectUri ?? '', code: code ?? '' };
    return recordOf(User, this.direct('get', this.platform`/thanx/authorization`, { params }));
  }

  authenticateWithSessionm({ code, email, password }: SessionmLogin): Promise<User> {
    const params = code
      ? { redirect_uri: this.environment.sessionmRedirectUri ?? '', code }
      : { email: toBase64(email), password: toBase64(password) };
    return recordOf(
      User,
      this.direct('get', this.platform`/sessionm/oauth/authorization`, { params }),
    );
  }

  async authenticateWithPunchh(
    { code, email, password }: PunchhLogin,
    challengeResponse?: string,
  ): Promise<User> {
    const response = await this.requestPunchh<{
      access_token: { token: string; refresh_token: string };
      user?: { phone?: string };
    }>(
      'post',
      'login',
      { user: { email, password } },
      {
        ...(code && { redirect_uri: this.environment.punchhRedirectUri, code }),
        challenge_response: challengeResponse || undefined,
      },
    );
    const { token, refresh_token } = response.access_token;
    const user = await this.authenticateWithSocial(
      new SocialAuthRequest({
        provider: this.environment.oauthProvider,
        providertoken: token,
        contactnumber: response.user?.phone ?? null,
      }),
    );
    return new User({ ...user, access_token: token, refresh_token });
  }

  /** Signs in at Cognito. If the response is only a code, exchanges that for the user. */
  async authenticateWithCognito({ email, password, response }: CognitoLogin): Promise<User> {
    const { cognitoRedirectUri } = this.environment;
    const cognitoResponse = await this.direct<CognitoResponse>(
      'post',
      this.platform`/cognito/login`,
      {
        params: { challenge_response: response ?? undefined },
        body: { redirect_uri: cognitoRedirectUri, email, password },
      },
    );
    const { code, cognito, idp_source = 'COGNITO' } = cognitoResponse;
    return code && !cognito && idp_source === 'COGNITO'
      ? this.authenticateWithCognitoAuthCode(code)
      : new User(cognitoResponse.user ?? cognitoResponse);
  }

  authenticateWithCognitoAuthCode(code: string, redirectUri?: string): Promise<User> {
    return this.authorizeAtCognito({ code }, redirectUri);
  }

  refreshCognitoAuthorization(refreshToken: string, redirectUri?: string): Promise<User> {
    const grant = { grant_type: 'refresh_token', refresh_token: refreshToken };
    return this.authorizeAtCognito(grant, redirectUri);
  }

  private async authorizeAtCognito(
    grant: Record<string, string>,
    redirectUri = this.environment.cognitoRedirectUri,
  ): Promise<User> {
    const { authtoken, providertoken, cognito } = await this.direct<CognitoResponse>(
      'get',
      this.platform`/cognito/authorization`,
      { params: { ...grant, redirect_uri: redirectUri } },
    );
    const user = await this.getUser({ authtoken });
    return Object.assign(user, { access_token: providertoken, cognito });
  }

  refreshToken({ refresh_token }: OAuthToken): Promise<OAuthToken> {
    const { sessionmRedirectUri, sessionmClientId } = this.environment;
    const params = {
      redirect_uri: sessionmRedirectUri ?? '',
      grant_type: 'refresh_token',
      refresh_token: refresh_token ?? '',
      client_id: sessionmClientId ?? '',
    };
    const url = this.platform`/sessionm/proxy/oauth/token`;
    return recordOf(OAuthToken, this.direct<OAuthTokenData>('post', url, { params }));
  }

  async getCognitoUser(): Promise<CognitoUser> {
    const response = await this.direct<Record<string, unknown>>(
      'get',
      this.platform`/cognito/user`,
    );
    return new CognitoUser((response['cognito'] as typeof response | undefined) ?? response);
  }

  punchhFaceBookConnect(data: object): Promise<PunchhAuthResponse> {
    return recordOf(PunchhAuthResponse, this.requestPunchh('post', 'facebook', data));
  }

  punchhAppleConnect(data: object): Promise<PunchhAuthResponse> {
    const url = this.platform`/apple/signin`;
    return recordOf(PunchhAuthResponse, this.direct('post', url, { body: data }));
  }

  // Accounts

  /** Creates an account. For SessionM, returns the credentials with which the new user signs in. */
  async createUser(
    signUp: object,
    challengeResponse?: string,
  ): Promise<User | CognitoResult | PunchhAuthResponse | SessionmLogin> {
    const { ssoProvider } = this.environment;
    if (ssoProvider === 'SESSIONM') return this.registerInSessionM(signUp);
    if (ssoProvider === 'PUNCHH') {
      const params = { challenge_response: challengeResponse || undefined };
      return recordOf(PunchhAuthResponse, this.requestPunchh('post', 'create', signUp, params));
    }
    if (ssoProvider === 'COGNITO' && signUp instanceof CuvelUser) {
      signUp.response = challengeResponse ?? null;
      return this.createUserWithCognito(signUp);
    }
    return this.signUpAtOlo(signUp);
  }

  private async registerInSessionM(signUp: object): Promise<SessionmLogin> {
    const { apiClientId } = this.environment;
    const response = await requireOk(
      this.direct<DataOf<SessionmAuthResponse> & { status: string }>(
        'post',
        this.platform`/${apiClientId}/register`,
        { params: { clientid: apiClientId }, body: signUp },
      ),
    );
    return new SessionmLogin({
      email: new SessionmAuthResponse(response).user?.email,
      password: passwordOf(signUp),
    });
  }

  async createUserWithCognito(user: CuvelUser): Promise<User | CognitoResult> {
    const response = await this.direct<CognitoResponse>('post', this.platform`/cognito/create`, {
      params: { challenge_response: user.response ?? undefined },
      body: user,
    });
    if (response.cognito) return new CognitoResult(response.cognito);
    return response.confirmationCodeDestination ? new CognitoResult(response) : new User(response);
  }

  /**
   * Updates the user at the provider or at the ordering platform, which has its own copy of the
   * name and contact details.
   */
  updateUser(
    user: User,
    atProvider: boolean,
    details: ContactDetails,
  ): Promise<User | SessionmUser | PunchhUser | null> {
    const { ssoProvider } = this.environment;
    if (atProvider && ssoProvider === 'SESSIONM') return this.updateUserInSessionM(details);
    if (atProvider && ssoProvider === 'PUNCHH') return this.updateUserInPunchh(details);
    if (atProvider && ssoProvider === 'COGNITO') return this.updateUserCognito(details);
    return this.updateUserInOlo(user, details);
  }

  async updateUserInSessionM(details: object): Promise<SessionmUser> {
    const { apiClientId } = this.environment;
    const response = await requireOk(
      this.direct<{ status: string; user: DataOf<SessionmUser> }>(
        'put',
        this.platform`/${apiClientId}/update_user`,
        {
          params: { clientid: apiClientId },
          body: details instanceof ContactDetails ? toSessionmUser(details) : details,
        },
      ),
    );
    const user = new SessionmUser(response.user);
    await this.syncToCrm({ email: user.email });
    return user;
  }

  async updateUserInPunchh(details: ContactDetails): Promise<PunchhUser | null> {
    const body = { user: toPunchhUser(details) };
    const { user } = await this.requestPunchh<{ user?: DataOf<PunchhUser> }>('put', 'update', body);
    return user ? new PunchhUser(user) : null;
  }

  async updateUserCognito(
    details: ContactDetails & Partial<Record<CognitoFlag, boolean | null>>,
  ): Promise<User> {
    const response = await this.direct<UserData>('post', this.platform`/cognito/updateUser`, {
      body: {
        first_name: details.firstname,
        last_name: details.lastname,
        phone_number: details.contactnumber,
        birthdate: details.birthday,
        emailaddress: details.emailaddress,
        ...Object.fromEntries(cognitoFlags.map((flag) => [flag, String(!!details[flag])])),
      },
    });
    return new User({ ...response, access_token: response.providertoken });
  }

  // Passwords

  async updatePasswordInSessionM(_user: User, { newpassword }: PasswordChange): Promise<unknown> {
    const url = `${this.sessionmApp}/perform`;
    const { user } = await this.direct<{ user: { verification_string: string } }>('post', url, {
      body: { sendPasswordResetEmail: { send_email: false } },
    });
    const updatePassword = { token: user.verification_string, password: newpassword };
    return this.direct('post', url, { body: { updatePassword } });
  }

  updatePasswordInPunchh({ currentpassword, newpassword }: PasswordChange): Promise<PunchhUser> {
    const user = {
      current_password: currentpassword,
      password: newpassword,
      password_confirmation: newpassword,
    };
    return recordOf(PunchhUser, this.requestPunchh<DataOf<PunchhUser>>('put', 'update', { user }));
  }

  resetPasswordCognito({ currentpassword, newpassword }: PasswordChange): Promise<unknown> {
    return this.direct('post', this.platform`/cognito/changePassword`, {
      body: {
        currentPassword: currentpassword,
        password: newpassword,
        confirmPassword: newpassword,
      },
    });
  }

  sessionmResetPassword(form: PasswordReset): Promise<unknown> {
    const updatePassword = { token: form.verificationToken, password: form.password };
    return this.direct('post', this.platform`/ravelli/completepasswordreset`, {
      body: { user_id: form.id, updatePassword },
    });
  }

  override forgotPassword(email: string): Promise<unknown> {
    const { ssoProvider, sessionmUseOauth } = this.environment;
    if (ssoProvider === 'SESSIONM' && !sessionmUseOauth) {
      const body = { email, send_email: true };
      return this.direct('post', this.platform`/sessionm/passwordreset`, { body });
    }
    if (ssoProvider === 'PUNCHH')
      return this.requestPunchh('post', 'password', { user: { email } });
    if (ssoProvider === 'COGNITO') return this.forgotPasswordCognito(email);
    return super.forgotPassword(email);
  }

  forgotPasswordCognito(email: string): Promise<unknown> {
    const user = { email, redirect_uri: this.environment.cognitoRedirectUri };
    return this.direct('post', this.platform`/cognito/forgotPassword`, { body: { user } });
  }
}

const cognitoFlags = ['optin', 'emailreceipts', 'marketingsms', 'followups', 'upsell'] as const;
type CognitoFlag = (typeof cognitoFlags)[number];

function toSessionmUser(details: ContactDetails): object {
  const { contactnumber, accepted_terms } = details;
  return {
    user: {
      first_name: details.firstname,
      last_name: details.lastname,
      email: details.emailaddress,
      zip: details.zip,
      dob: details.birthday,
      ...(contactnumber && { phone_numbers: [{ phone_number: contactnumber }] }),
      user_profile: {
        favorite_location_1: details.favorite_location_1,
        loyalty_opt_in: true,
        email_opt_in: details.opted_in,
        ...(accepted_terms != null && { accepted_terms }),
      },
    },
  };
}

function toPunchhUser(details: ContactDetails): object {
  const optional = [
    'birthday',
    'favourite_location_ids',
    'anniversary',
    'profile_field_answers',
  ] as const;
  const given = optional.filter((field) => details[field] != null);
  return {
    first_name: details.firstname,
    last_name: details.lastname,
    email: details.emailaddress,
    phone: details.contactnumber,
    marketing_email_subscription: details.marketing_email_subscription,
    marketing_pn_subscription: details.marketing_pn_subscription,
    terms_and_conditions: details.accepted_terms,
    apn_token: details.apn_token,
    gcm_token: details.gcm_token,
    ...Object.fromEntries(given.map((field) => [field, details[field]])),
  };
}

function passwordOf(signUp: object): string | null | undefined {
  if (signUp instanceof SessionmSignUp) return signUp.user?.password;
  return signUp instanceof SignUp ? signUp.password : null;
}

/** Encodes text as UTF-8 first, because a password can contain any character. */
function toBase64(text: string | null): string {
  return btoa(String.fromCharCode(...new TextEncoder().encode(text ?? '')));
}
