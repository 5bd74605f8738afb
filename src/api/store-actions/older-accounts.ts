/*
 * Merges the answers of up to three services into one `User`. After a sign-in, `buildUser()` gets
 * the user, stores the tokens, finds the identity profile and then the loyalty membership, and
 * attaches both. After a profile change, `syncProfile()` uses the access token in the store to
 * update the ordering platform, then reads the user again. Its result has the same two
 * attachments.
 */
import { inject, Injectable } from '@angular/core';
import { ENVIRONMENT } from '../../core/config/environment';
import { LoggerService } from '../../core/logger/logger.service';
import { CuvelLoyaltyProvider } from '../../core/loyalty/cuvel-loyalty-provider';
import {
  authenticateOauth,
  authenticateOauthLoyalty,
} from '../../core/state/app-state/app-state.actions';
import { StoreHandle } from '../../core/state/root-state';
import { CuvelSSOProvider } from '../../core/user/cuvel-sso-provider';
import { OAuthToken, OAuthTokenData } from '../../core/user/oauth-token';
import { SocialAuthRequest } from '../../core/user/sign-in-requests';
import { User, UserData } from '../../core/user/user';
import { OloIDPService } from '../identity/olo-idp.service';

/** The user in a loyalty program's response, with or without a token. */
interface Membership {
  user?: object;
  access_token?: OAuthTokenData;
}

type Account<Data> = Data & { loyalty?: Membership };

/**
 * Builds user records if the platform's API is older than version 5. Then the identity provider, the
 * ordering platform and the loyalty program each send a part of the record.
 */
@Injectable({ providedIn: 'root' })
export class OlderAccounts {
  private readonly store = inject(StoreHandle);
  private readonly environment = inject(ENVIRONMENT);
  private readonly cuvelSSOProvider = inject(CuvelSSOProvider);
  private readonly cuvelLoyaltyProvider = inject(CuvelLoyaltyProvider);
  private readonly oloIDPService = inject(OloIDPService);
  private readonly loggerService = new LoggerService('OlderAccounts');

  /** Returns the user of a sign-in response, and stores their tokens. */
  async buildUser(response: Account<UserData>): Promise<User> {
    // A response that already has a `loyaltyProfile` is taken as the user, which saves the
    // request.
    const user: Account<User> = response.loyaltyProfile
      ? new User({ ...response })
      : await this.oloIDPService.getUser(response);
    // Runs after the user was read, so a failed read leaves the stored token as it was. It also
    // runs before the next line, so 'OLO' users get their token stored too.
    this.storeToken(response);
    if (response.idp_source === 'OLO') return user;

    // The first source that has a profile wins; the provider is asked only if neither the user nor
    // the response has one.
    const profile: Account<object> =
      user.idpProfile ??
      response.idpProfile ??
      (await this.cuvelSSOProvider.getUser(new User({ ...response }), true));
    // Without a separate membership, the profile itself is treated as one. This has to be read
    // before `loyalty` is deleted from the profile below.
    const membership =
      user.loyalty ?? response.loyalty ?? profile.loyalty ?? (profile as Membership);
    delete profile.loyalty;
    return Object.assign(user, {
      idpProfile: profile,
      loyaltyProfile: await this.loyaltyProfileOf(membership, user),
    });
  }

  private storeToken(response: UserData): void {
    const provider = this.cuvelSSOProvider.getProvider().toLowerCase();
    // The provider's tokens may be nested under its lower-case name; otherwise the response itself
    // is read. `token` is set last and comes from `authtoken` in both cases: `authtoken` 'olo-1'
    // with `access_token` 'at-1' is stored as `token` 'olo-1' and `access_token` 'at-1'.
    const own = (response as Record<string, unknown>)[provider];
    if (!own && !response.access_token && !response.authtoken) return;
    const data = { ...((own ?? response) as OAuthTokenData), token: response.authtoken };
    this.store.dispatch(authenticateOauth(new OAuthToken(data)));
  }

  private async loyaltyProfileOf(membership: Membership, user: User): Promise<unknown> {
    if (membership.access_token) {
      const token = new OAuthToken(membership.access_token);
      this.store.dispatch(authenticateOauthLoyalty(token));
    }
    const isMember = this.cuvelLoyaltyProvider.checkProfileInstance(membership);
    // Prefers the nested user, then the membership itself if the provider recognizes it. With
    // neither, `member` is undefined and no profile is requested.
    const member = membership.user ?? (isMember ? membership : undefined);
    try {
      return member && (await this.cuvelLoyaltyProvider.getLoyaltyProfile(member, '0'));
    } catch (failure) {
      // A loyalty failure doesn't stop the sign-in: it is logged, and the user keeps the loyalty
      // profile they came with.
      this.loggerService.error('failed to find associated profile for user: ', failure);
      return user.loyaltyProfile;
    }
  }

  /** Copies a changed profile to the ordering platform and returns the updated user. */
  async syncProfile(profile: Account<User>): Promise<User> {
    // The token comes from the store, so `buildUser()` has to have stored one earlier; otherwise
    // `providertoken` is undefined.
    const request = new SocialAuthRequest({
      provider: this.environment.oauthProvider,
      providertoken: this.store.getValue().appState.authenticationOauth?.access_token,
      contactnumber: profile.phone,
    });
    const synced = await this.cuvelSSOProvider.syncProfileToOlo(request);
    const user = await this.oloIDPService.getUser(synced ?? {});
    const isMember = this.cuvelLoyaltyProvider.checkProfileInstance(profile);
    const member = isMember ? profile : profile.loyalty?.user;
    // A profile without a nested `idpProfile` is itself the identity profile. Unlike at sign-in, a
    // loyalty failure here rejects the call.
    return Object.assign(user, {
      idpProfile: profile.idpProfile ?? profile,
      loyaltyProfile: await this.cuvelLoyaltyProvider.getLoyaltyProfile(member),
    });
  }
}
