import { inject, Injectable } from '@angular/core';
import { readFailure, RejectedError } from '../../api/failure';
import { AuthenticationActions } from '../../api/store-actions/authentication-actions';
import { ProfileActions } from '../../api/store-actions/profile-actions';
import { ENVIRONMENT } from '../../core/config/environment';
import { StoreHandle } from '../../core/state/root-state';
import { translate } from '../../core/texts/translate';
import { CuvelSSOProvider } from '../../core/user/cuvel-sso-provider';
import { Profile } from '../../core/user/profile';
import {
  startProviderSignIn,
  expireProviderStart,
  findProviderOfResponse,
  isNewResponse,
  saveUsedCode,
} from '../../shared/account/provider-start';
import { LocalAppStateActions } from '../../shared/state/local-app-state-actions';
import type { Agreements, SignInResult } from './phone-sign-in.service';
import { ProviderResponse, ProviderPage } from '../provider-page.service';
import { SignInEvents } from './sign-in-events.service';
import { SignInProgress } from './sign-in-progress.service';

export type SignInProvider = 'apple' | 'google';

/** What the providers return if the guest cancels. */
const cancellations = ['access_denied', 'user_cancelled_authorize'];

/** Signs in with Apple or Google. Their page returns to the app with a code. */
@Injectable({ providedIn: 'root' })
export class ProviderSignIn {
  private readonly authentication = inject(AuthenticationActions);
  private readonly profileActions = inject(ProfileActions);
  private readonly cuvelSSOProvider = inject(CuvelSSOProvider);
  private readonly localAppStateActions = inject(LocalAppStateActions);
  private readonly providerPage = inject(ProviderPage);
  private readonly progress = inject(SignInProgress);
  private readonly events = inject(SignInEvents);
  private readonly user = inject(StoreHandle).appState.authentication;
  private readonly redirectUri = inject(ENVIRONMENT).cognitoCallbackRedirectUri;
  private readonly isMobileApp = inject(ENVIRONMENT).isMobileApp;

  /**
   * Opens the provider's page. In the phone app, returns whether the sign-in succeeded. In a
   * browser, the callback page finishes it.
   */
  async start(provider: SignInProvider): Promise<boolean> {
    const { redirectUri } = this;
    const isAway = await this.progress.runExclusive(
      () => this.authentication.getOrCreateFromSocial({ provider, redirectUri }),
      async (result) => {
        if (!result.redirectUri)
          throw new Error(`The platform returned no sign-in URL for ${provider}.`);
        await this.providerPage.open(startProviderSignIn(provider, result.redirectUri));
      },
    );
    return !!isAway && this.isMobileApp && this.finish(await this.providerPage.waitForResponse());
  }

  /**
   * Finishes the sign-in after the callback, and returns whether it succeeded. New users still
   * have to enter a phone number.
   */
  async finish(response: ProviderResponse): Promise<boolean> {
    const state = this.progress.state();
    if (state === 'signed-in' && isNewResponse(response)) {
      const email = this.user()?.emailaddress ?? '';
      throw new RejectedError(translate('Account.already_logged_in', { email }));
    }
    // The callback page was reloaded after a successful sign-in.
    if (state === 'signed-in' || state === 'incomplete') return false;
    const { code, error, error_description } = response;
    const provider = findProviderOfResponse(response);
    this.progress.reset();
    // Accept only one response for each attempt. Forget the attempt only afterwards, so that a
    // reload in between can retry.
    if (code && provider) {
      saveUsedCode(code);
      return this.useCode(code, provider).finally(expireProviderStart);
    }
    expireProviderStart();
    if (code) throw new RejectedError(translate('Account.not_begun_here'));
    if (provider && error && !cancellations.includes(error)) {
      throw new RejectedError(error_description || translate('Error.did_not_work'));
    }
    return false;
  }

  private async useCode(code: string, provider: string): Promise<boolean> {
    const result = await this.progress.runExclusive(
      () => this.cuvelSSOProvider.authWithAccessCode(code, this.redirectUri),
      async (user) => {
        await this.authentication.authSuccess(user);
        if (user.phone) this.events.loggedInEvent(provider);
        else this.localAppStateActions.setAuthenticationSSO(provider);
      },
    );
    return !!result;
  }

  /** Completes the new account with the data that Apple and Google don't provide. */
  submitPhone(phone: string, agreements: Agreements): Promise<SignInResult | undefined> {
    return this.progress.runExclusive(
      () => this.complete(new Profile({ phone, ...agreements })),
      ({ outcome }) => {
        if (outcome !== 'completed') return;
        const provider = this.progress.provider() ?? 'sso';
        this.progress.isNew.set(true);
        this.progress.reset();
        this.events.accountCreated(provider, agreements);
      },
    );
  }

  private async complete(profile: Profile): Promise<SignInResult> {
    try {
      const changes = Object.assign(profile, { firstSSOPutProfileCall: true });
      await this.profileActions.updateUser(changes);
      return { outcome: 'completed' };
    } catch (failure) {
      const { message, statusCode } = readFailure(failure);
      return statusCode === 409 ? { outcome: 'taken' } : { outcome: 'failed', message };
    }
  }
}
