/*
 * Turns tokens from outside into a signed-in user. Two ways start from URL parameters: they store
 * the received token, ask a provider for the matching user, put that user into the store and then
 * load what depends on the user, namely the bag or the recent orders. The third way, `tokenSwap`,
 * works on the user who is already signed in and replaces their token, or signs them out if there
 * is no replacement.
 */
import { inject, Injectable } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { ENVIRONMENT } from '../../core/config/environment';
import { lazy } from '../../core/lazy';
import { authenticate, authenticateOauth } from '../../core/state/app-state/app-state.actions';
import { EventStateActions } from '../../core/state/event-state/event-state.actions';
import { StoreHandle } from '../../core/state/root-state';
import { CuvelSSOProvider } from '../../core/user/cuvel-sso-provider';
import { OAuthToken, OAuthTokenData } from '../../core/user/oauth-token';
import { SocialAuthRequest } from '../../core/user/sign-in-requests';
import { User } from '../../core/user/user';
import { ApiHelper } from '../api-helper';
import { loadOloIDP } from '../identity/older-clients';
import { Authentication } from './authentication-actions';
import { BasketRebuildActions } from './basket-rebuild-actions';
import { CurrentUser } from './current-user';
import { PlacedOrderActions } from './placed-order-actions';
import { SessionActions } from './session-actions';

/** The URL parameters that a provider's page sends back. */
interface OAuthResponse extends OAuthTokenData {
  /**
   * The phone number can arrive under any of these three names.
   */
  contactnumber?: string | null;
  contactdetails?: string | null;
  phone?: string | null;
}

/** Signs in with a token from another site or service. */
@Injectable({ providedIn: 'root' })
export class SiteTransferActions {
  private readonly store = inject(StoreHandle);
  private readonly environment = inject(ENVIRONMENT);
  private readonly apiHelper = inject(ApiHelper);
  private readonly cuvelSSOProvider = inject(CuvelSSOProvider);
  private readonly oloIDPService = lazy(loadOloIDP);
  private readonly eventStateActions = inject(EventStateActions);
  private readonly currentUser = inject(CurrentUser);
  private readonly session = inject(SessionActions);
  private readonly basketRebuild = inject(BasketRebuildActions);
  private readonly placedOrders = inject(PlacedOrderActions);

  /** Signs in a guest who returns from the provider's page. */
  async authenticateWithSocial(response: OAuthResponse): Promise<Authentication> {
    // The first name with a value wins, in this order. If `contactnumber` is null and
    // `contactdetails` is +12175550143, that number is used and `phone` is ignored.
    const contactnumber = response.contactnumber ?? response.contactdetails ?? response.phone;
    // Stored before the request, so this token stays in the state even if the request fails.
    this.storeToken(response);
    const request = this.requestOf(response, contactnumber);
    const user = new User({ ...(await this.cuvelSSOProvider.getOrCreateFromSocial(request)) });
    // Version 5 of the platform's API returns a token of its own.
    if (user.authToken) this.store.dispatch(authenticateOauth(new OAuthToken(user.authToken)));
    const authentication = this.store.dispatch(authenticate(user));
    // Needs the new user in the store, so it follows `authenticate`. If it rejects, the guest is
    // signed in, but the login isn't reported.
    await this.basketRebuild.initializeBasket();
    this.eventStateActions.accountLogin({ type: 'sso', success: true });
    return authentication;
  }

  /** Signs in a guest who comes from another site of the brand. */
  async siteTransferAuth(params: OAuthTokenData): Promise<Authentication> {
    this.storeToken(params);
    const oloIDPService = await this.oloIDPService();
    const user = await oloIDPService.getOrCreateFromSocial(this.requestOf(params));
    const authentication = this.store.dispatch(authenticate(user));
    // The user is already in the store here, so a failure to read the orders rejects this call
    // without undoing the sign-in.
    await this.placedOrders.getRecentOrders();
    return authentication;
  }

  private storeToken(response: OAuthTokenData): void {
    // Without an access token, an earlier token in the store stays in place.
    if (response.access_token) this.store.dispatch(authenticateOauth(new OAuthToken(response)));
  }

  private requestOf({ access_token }: OAuthTokenData, phone?: string | null): SocialAuthRequest {
    return new SocialAuthRequest({
      provider: this.environment.oauthProvider,
      providertoken: access_token,
      contactnumber: phone,
    });
  }

  /** Exchanges tokens of other services for a platform token. Signs the user out if that fails. */
  async tokenSwap(tokens: string[] = []): Promise<true> {
    // Without tokens there is nothing to exchange, so the user stays signed in and no request is
    // sent.
    if (!tokens.length) return true;
    // Remembered before the request, to notice below whether the user has changed while it was
    // running.
    const owner = this.currentUser.get();
    const request = this.apiHelper.cuvelRequest<OAuthTokenData & { authToken?: OAuthTokenData }>({
      method: 'post',
      url: `${this.environment.apiBaseUrl}/profiles/token-exchange`,
      body: { tokens },
    });
    // A failure becomes undefined, so it takes the same path as an empty response: the sign-out
    // below.
    const response = await firstValueFrom(request).catch(() => undefined);
    const user = this.currentUser.get();
    // If the user has left or someone else has signed in, the result belongs to nobody here.
    // Neither the token nor a sign-out may then affect the current user.
    if (!user || user.userguid !== owner?.userguid) return true;
    if (response) {
      // The token is either nested in `authToken` or is the response itself. It goes into both the
      // user and the separate token state, which must match.
      const authToken = new OAuthToken(response.authToken ?? response);
      this.store.dispatch(authenticate(new User({ ...user, authToken })));
      this.store.dispatch(authenticateOauth(authToken));
    } else {
      // `true` skips the logout request to the server. The method still returns true afterwards,
      // so its result doesn't tell a caller whether the exchange worked.
      await this.session.clearAuthentication(true);
    }
    return true;
  }
}
