import { inject, Injectable } from '@angular/core';
import { NativeDevice } from '../../core/device/native-device';
import { CognitoCodeDelivery } from '../../core/loyalty/cognito-user';
import { AppState } from '../../core/state/app-state/app-state';
import { authenticate, authenticateOauth } from '../../core/state/app-state/app-state.actions';
import { StoreHandle } from '../../core/state/root-state';
import { AuthProviderType } from '../../core/user/auth-provider-type';
import { ContactDetails } from '../../core/user/contact-details';
import { CuvelSSOProvider, ProfileCall } from '../../core/user/cuvel-sso-provider';
import { OAuthToken, OAuthTokenData } from '../../core/user/oauth-token';
import { Profile } from '../../core/user/profile';
import { PushTokens } from '../../core/user/push-tokens';
import { CognitoLogin, Login } from '../../core/user/sign-in-requests';
import { PasswordChange, SignUp } from '../../core/user/sign-up-requests';
import { User, UserData } from '../../core/user/user';
import { ApiClient, requireBody } from '../api-client';
import { cacheAs } from '../cache/cache-headers';
import { bearer } from './idp.interceptor';
import { expiresSoon } from './platform-time';
import { SocialSignIn, toPlatformSignIn } from './social-sign-in';

const profileRead = cacheAs('cuvel-user', 600);
const profileWrite = cacheAs('cuvel-user', 600, { refresh: true });

/** The tokens for push messages to this phone, as the platform stores them in a profile. */
type PushFields = Pick<PushTokens, 'apnToken' | 'gcmToken' | 'gcmTokenReadability'> & {
  externalAccounts?: { accountCode: string; appIdentifier?: string | null; integration: string }[];
};

/** Manages users, their tokens and their passwords with the platform's own profile API. */
@Injectable({ providedIn: 'root' })
export class CuvelIDPService extends ApiClient implements CuvelSSOProvider {
  private readonly store = inject(StoreHandle);
  private appinfo?: { id: string };

  constructor() {
    super();
    if (!this.environment.isMobileApp) return;
    inject(NativeDevice)
      .getAppInfo()
      .then((appinfo) => (this.appinfo = appinfo))
      .catch(() => undefined); // A browser has none.
  }

  getProvider(): AuthProviderType {
    return AuthProviderType.CUVEL;
  }

  checkProfileInstance(value: unknown): boolean {
    return value instanceof User;
  }

  login(login: Login | CognitoLogin, challengeResponse?: string): Promise<User> {
    const body = {
      email: 'login' in login ? login.login : login.email,
      password: login.password,
      basketId: this.basketId(),
      ...this.getPushTokens(),
      externalAccounts: undefined,
    };
    return userOf(
      this.request('post', this.platform`/profiles/login`, {
        params: challengeParams(challengeResponse),
        headers: profileWrite,
        body,
      }),
      'authToken',
    );
  }

  /** Creates an account. If the guest has to confirm it first, returns how the code was sent. */
  async createUser(
    signUp: SignUp | Profile | ContactDetails,
    challengeResponse?: string,
  ): Promise<User | CognitoCodeDelivery> {
    const profile = toProfile(signUp);
    const body = this.stripNullValues({
      ...profile,
      ...this.getPushTokens(profile),
      basketId: this.basketId(),
      pushTokens: undefined,
      externalAccounts: undefined,
    });
    const response = await this.request<UserData & { deliveryMedium?: string }>(
      'post',
      this.platform`/profiles`,
      {
        params: challengeParams(challengeResponse),
        headers: profileWrite,
        body,
      },
    );
    return response.deliveryMedium ? new CognitoCodeDelivery(response) : new User(response);
  }

  verifyUser(data: object): Promise<User> {
    const body = this.stripNullValues(data);
    return userOf(
      this.request('post', this.platform`/profiles/verify`, { headers: profileWrite, body }),
    );
  }

  updateUser(
    changes: Profile | ContactDetails,
    _user?: User | null,
    call?: ProfileCall,
  ): Promise<User> {
    const profile = changes instanceof ContactDetails ? new Profile(changes) : changes;
    const { emailOptIn } = changes as Profile;
    const body = this.stripNullValues({
      ...profile,
      ...this.getPushTokens(profile),
      ...(emailOptIn != null && { emailOptIn }),
      pushTokens: undefined,
      pushAccount: undefined,
    });
    return userOf(
      this.request('put', this.platform`/profiles`, {
        params: profileParams(call),
        headers: profileWrite,
        body,
      }),
    );
  }

  getUser(_user?: User | null, refresh = false, call?: ProfileCall): Promise<User> {
    const headers = refresh ? profileWrite : profileRead;
    const params = profileParams(call);
    return userOf(this.request('get', this.platform`/profiles`, { params, headers }));
  }

  deleteUser(): Promise<unknown> {
    return this.request('delete', this.platform`/profiles`);
  }

  /**
   * Refreshes the user's token if it expires soon, or if it's the one that the server refused.
   * Parallel calls share one request.
   */
  async refreshAuthentication(refused?: string): Promise<User> {
    const { authentication, authenticationOauth } = this.appState;
    if (!authentication || !authenticationOauth) throw new Error('No user is signed in.');
    const isRefused =
      authenticationOauth.token === refused && authenticationOauth.getRefreshToken();
    if (!isRefused && !expiresSoon(authenticationOauth)) return authentication;

    const token = await this.requestNewToken();
    // The user may have signed out meanwhile.
    if (this.appState.authentication?.userguid !== authentication.userguid) {
      throw new Error('The user signed out while the token was refreshed.');
    }
    const user = new User({ ...authentication, authToken: token });
    this.store.dispatch(authenticate(user));
    this.store.dispatch(authenticateOauth(token));
    return user;
  }

  private async requestNewToken(headers: Record<string, string> = {}): Promise<OAuthToken> {
    const response = await this.request<OAuthTokenData>('post', this.platform`/profiles/refresh`, {
      body: {},
      share: true,
      // The cached profile contains the old token.
      headers: { 'ui-cache-clear': 'cuvel-user', ...headers },
    });
    return new OAuthToken(response);
  }

  /**
   * Tells the server to delete the user's tokens and the push tokens of this phone. Adds the user's
   * token itself, because the app has removed the user by the time the request is sent.
   */
  async logout(): Promise<unknown> {
    const { authenticationOauth: kept, pushTokens } = this.appState;
    const token =
      kept && expiresSoon(kept) ? await this.requestNewToken(bearer(kept.getRefreshToken())) : kept;
    return this.request('delete', this.platform`/profiles/logout`, {
      headers: { 'ui-cache-clear': '1', ...bearer(token?.token) },
      body: this.stripNullValues({ ...pushTokens }),
    });
  }

  /** Does nothing: the platform updates the ordering service's users itself. */
  async syncProfileToOlo(): Promise<void> {}

  async updatePassword(form: PasswordChange): Promise<User | undefined> {
    const body = { currentPassword: form.currentpassword, newPassword: form.newpassword };
    await this.request('post', this.platform`/profiles/changepassword`, { body });
    return this.appState.authentication;
  }

  forgotPassword(email: string): Promise<unknown> {
    return this.request('post', this.platform`/profiles/resetpassword`, { body: { email } });
  }

  confirmForgotPassword(form: object): Promise<unknown> {
    return this.request('post', this.platform`/profiles/confirmresetpassword`, { body: form });
  }

  resendConfirmationCode(email: string): Promise<unknown> {
    return this.request('post', this.platform`/profiles/resendConfirmationCode`, {
      body: { email },
    });
  }

  /** Returns the user, or the URL of the provider's page if the guest has to go there first. */
  getOrCreateFromSocial(
    source: SocialSignIn,
    phone?: string,
  ): Promise<User & { redirectUri?: string }> {
    const body = this.stripNullValues({
      ...toPlatformSignIn(source, phone),
      basketId: this.basketId(),
      ...this.getPushTokens(),
    });
    return this.request('post', this.platform`/profiles/sso`, {
      headers: profileWrite,
      body,
      share: true,
    });
  }

  connectWithFacebook(source: SocialSignIn): Promise<User> {
    return this.getOrCreateFromSocial(source);
  }

  connectWithApple(source: SocialSignIn): Promise<User> {
    return this.getOrCreateFromSocial(source);
  }

  connectWithGoogle(source: SocialSignIn): Promise<User> {
    return this.getOrCreateFromSocial(source);
  }

  /** Signs in a guest who returns from the provider's page with a code. */
  authWithAccessCode(code: string, redirectUri: string): Promise<User> {
    const params = { code, redirect_uri: redirectUri };
    return userOf(
      // `request()` would log the URL if it fails, and this URL contains the code.
      this.direct('get', this.platform`/cognito/authorization`, {
        params,
        headers: profileRead,
      }),
      'authToken',
    );
  }

  /** Removes empty fields, and those that the platform doesn't accept. */
  stripNullValues<Body>(record: Body): Body {
    if (typeof record !== 'object' || !record) return record;
    const { apiV5NullableProfileFields = [], punchh } = this.environment;
    const nullable = ['apnToken', 'gcmToken', ...apiV5NullableProfileFields];
    for (const [field, value] of Object.entries(record)) {
      const empty = (value === null || value === '') && !nullable.includes(field);
      if (empty || (punchh && field === 'favouriteLocationIds')) {
        delete record[field as keyof Body];
      }
    }
    return record;
  }

  getPushTokens(profile: Partial<Profile> = {}): PushFields {
    if (!this.environment.isMobileApp) return {};
    const stored = this.appState.pushTokens;
    const own = profile.pushTokens;
    const tokenOf = (field: 'apnToken' | 'gcmToken') =>
      field in profile ? profile[field] : (own?.[field] ?? stored?.[field]);
    const apnToken = tokenOf('apnToken');
    const gcmToken = tokenOf('gcmToken');

    if (this.environment.loyaltyProvider === 'PAYTRONIX') {
      const accountCode = apnToken || gcmToken || own?.fcmToken;
      const appIdentifier = own?.appIdentifier ?? this.appinfo?.id;
      return accountCode
        ? { externalAccounts: [{ accountCode, appIdentifier, integration: '' }] }
        : {};
    }
    const gcmTokenReadability =
      profile.gcmTokenReadability ?? own?.gcmTokenReadability ?? stored?.gcmTokenReadability;
    return { apnToken, gcmToken, gcmTokenReadability };
  }

  private get appState(): AppState {
    return this.store.getValue().appState;
  }

  private basketId(): string | undefined {
    return this.appState.basket?.id;
  }
}

async function userOf(response: Promise<UserData>, ...required: (keyof UserData)[]): Promise<User> {
  return new User(requireBody(await response, ...required));
}

function toProfile(
  signUp: SignUp | Profile | ContactDetails,
): Profile & { password?: string | null } {
  if (signUp instanceof Profile) return signUp;
  if (signUp instanceof ContactDetails) return new Profile(signUp);
  const { password, terms_and_conditions: termsAndConditions } = signUp;
  return Object.assign(new Profile(new ContactDetails(signUp)), { password, termsAndConditions });
}

function challengeParams(response?: string): Record<string, string> {
  return response ? { challenge_response: response } : {};
}

function profileParams({ withOptIns }: ProfileCall = {}): Record<string, boolean> {
  return withOptIns ? { emailMarketing: true, smsMarketing: true } : {};
}
