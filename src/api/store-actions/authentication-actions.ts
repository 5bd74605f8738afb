import { inject, Injectable } from '@angular/core';
import { ENVIRONMENT } from '../../core/config/environment';
import { lazy } from '../../core/lazy';
import { CognitoUser } from '../../core/loyalty/cognito-user';
import { CuvelLoyaltyProvider } from '../../core/loyalty/cuvel-loyalty-provider';
import {
  authenticate,
  authenticateOauth,
  cognitoUser,
} from '../../core/state/app-state/app-state.actions';
import { EventStateActions } from '../../core/state/event-state/event-state.actions';
import { StoreHandle } from '../../core/state/root-state';
import { CuvelSSOProvider } from '../../core/user/cuvel-sso-provider';
import { OAuthToken } from '../../core/user/oauth-token';
import {
  AppleSignInUser,
  CognitoLogin,
  Login,
  PunchhLogin,
  SessionmLogin,
} from '../../core/user/sign-in-requests';
import { PunchhSignUp } from '../../core/user/sign-up-requests';
import { User, UserData } from '../../core/user/user';
import { isRejection } from '../failure';
import { SocialSignIn } from '../identity/social-sign-in';
import { BasketActions } from './basket-actions';
import { BasketRebuildActions } from './basket-rebuild-actions';
import { ContactActions } from './contact-actions';
import { CurrentUser } from './current-user';
import { loadOlderAccounts } from './lazy-loaders';
import { FailureActions } from './failure-actions';
import { SessionActions } from './session-actions';

export type Authentication = ReturnType<typeof authenticate>;

/** Signs guests in. */
@Injectable({ providedIn: 'root' })
export class AuthenticationActions {
  private readonly store = inject(StoreHandle);
  private readonly environment = inject(ENVIRONMENT);
  private readonly cuvelSSOProvider = inject(CuvelSSOProvider);
  private readonly cuvelLoyaltyProvider = inject(CuvelLoyaltyProvider);
  private readonly eventStateActions = inject(EventStateActions);
  private readonly currentUser = inject(CurrentUser);
  private readonly olderAccounts = lazy(loadOlderAccounts);
  private readonly session = inject(SessionActions);
  private readonly contacts = inject(ContactActions);
  private readonly baskets = inject(BasketActions);
  private readonly basketRebuild = inject(BasketRebuildActions);
  private readonly failures = inject(FailureActions);

  /**
   * Signs in with a password or a provider's code or token, depending on the type of `credentials`.
   * Ignores the response if `isStillWanted()` is false by then, because the guest has left.
   */
  async authenticate(
    credentials?: object,
    challengeResponse?: string,
    isStillWanted = () => true,
  ): Promise<Authentication | undefined> {
    const login = this.loginOf(credentials, challengeResponse);
    const { provider } = Object(login) as SocialSignIn;
    const response = this.cuvelSSOProvider.login(login, challengeResponse);
    return this.signInBy(provider ?? 'email', response, isStillWanted);
  }

  /** Signs in a guest whom Apple or Google has identified inside the phone app. */
  async connectWith(
    provider: 'apple' | 'google',
    source: SocialSignIn,
    isStillWanted = () => true,
  ): Promise<Authentication | undefined> {
    const response =
      provider === 'apple'
        ? this.cuvelSSOProvider.connectWithApple(source)
        : this.cuvelSSOProvider.connectWithGoogle(source);
    return this.signInBy(provider, response, isStillWanted);
  }

  private signInBy(
    type: string,
    response: Promise<User>,
    isStillWanted: () => boolean,
  ): Promise<Authentication | undefined> {
    const signIn = response.then((user) => (isStillWanted() ? this.authSuccess(user) : undefined));
    return this.trackSignIn(type, this.failures.recordIfFails(signIn));
  }

  /** Returns the login record that the provider expects. */
  private loginOf(credentials: object = {}, response?: string): object {
    const { ssoProvider } = this.environment;
    if (credentials instanceof PunchhSignUp) {
      if (ssoProvider !== 'PUNCHH') throw new Error('punchh_signup');
      return new PunchhLogin(credentials.user);
    }
    if (!(credentials instanceof Login)) return credentials;
    const { login: email, password } = credentials;
    switch (ssoProvider) {
      case 'SESSIONM':
        return new SessionmLogin({ email, password });
      case 'PUNCHH':
        return new PunchhLogin({ email, password });
      case 'COGNITO':
        return new CognitoLogin({ email, password, response });
      default:
        return credentials;
    }
  }

  /**
   * Signs in with another service. Returns the `redirectUri` of its page if the guest has to go
   * there first.
   */
  async getOrCreateFromSocial(
    request: SocialSignIn,
    phone?: string,
  ): Promise<User & { redirectUri?: string }> {
    const otherwise = request instanceof AppleSignInUser ? 'apple' : 'sso';
    const response = this.cuvelSSOProvider.getOrCreateFromSocial(request, phone);
    await this.trackSignIn(
      request.provider?.toLowerCase() ?? otherwise,
      response.then((user) => this.authSuccess(user)),
    );
    return response;
  }

  private async trackSignIn(
    type: string,
    signIn: Promise<Authentication | undefined>,
  ): Promise<Authentication | undefined> {
    try {
      const authentication = await signIn;
      if (authentication) this.eventStateActions.accountLogin({ type, success: true });
      return authentication;
    } catch (failure) {
      this.eventStateActions.accountLogin({ type, success: false });
      throw failure;
    }
  }

  /**
   * Stores the user whom the server has signed in. Without a token in the response, nobody is
   * signed in yet.
   */
  async authSuccess(response: UserData): Promise<Authentication | undefined> {
    if (!this.environment.supportsAPIv5) return this.authSuccessBeforeV5(response);
    if (!response.authToken) return undefined;
    const user = new User({ ...response });
    if (!this.currentUser.isStillSignedIn(user)) this.currentUser.forget();
    this.store.dispatch(authenticateOauth(user.authToken && new OAuthToken(user.authToken)));
    user.loyaltyProfile = await this.cuvelLoyaltyProvider
      .getLoyaltyProfile(user, '0')
      // Guests can sign in even if the loyalty program is down.
      .catch(() => null);
    const authentication = this.store.dispatch(authenticate(user));
    // The server has moved the guest's basket to the user.
    if (this.store.getValue().appState.basket) void this.baskets.getBasket(true);
    return authentication;
  }

  private async authSuccessBeforeV5(response: UserData): Promise<Authentication> {
    const user = await (await this.olderAccounts()).buildUser(response);
    const wasGuest = !this.currentUser.get();
    const authentication = this.store.dispatch(authenticate(user));
    if (wasGuest) await this.basketRebuild.initializeBasket();
    return authentication;
  }

  /** Always fails, because there are no older accounts to migrate. */
  migrateUser(_email: string): Promise<never> {
    return Promise.reject(new Error('There are no older accounts to migrate.'));
  }

  /** Refreshes the user's token. Signs the user out if the server rejects it. */
  async refreshAuthentication(): Promise<void> {
    const before = this.currentUser.get();
    if (!before) return;
    try {
      const { idpProfile, loyaltyProfile } = before;
      const response = await this.cuvelSSOProvider.refreshAuthentication();
      const user = new User({ ...response, idpProfile, loyaltyProfile });
      this.store.dispatch(authenticate(user));
      await this.contacts.getContactDetails();
      if (this.environment.ssoProvider === 'COGNITO') await this.authSuccess(user);
    } catch (failure) {
      const isUserRejected = isRejection(failure) && this.currentUser.isStillSignedIn(before);
      if (isUserRejected) await this.session.clearAuthentication();
    }
  }

  async getCognitoUser(): Promise<User> {
    const user = await this.cuvelSSOProvider.getUser();
    this.store.dispatch(cognitoUser(new CognitoUser({ ...user })));
    return user;
  }
}
