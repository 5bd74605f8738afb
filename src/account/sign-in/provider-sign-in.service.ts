import { inject, Injectable } from '@angular/core';
import { readFailure, RejectedError } from '../../api/failure';
import { AuthenticationActions } from '../../api/store-actions/authentication-actions';
import { ProfileActions } from '../../api/store-actions/profile-actions';
import { ENVIRONMENT } from '../../core/config/environment';
import { translate } from '../../core/texts/translate';
import { CuvelSSOProvider } from '../../core/user/cuvel-sso-provider';
import { Profile } from '../../core/user/profile';
import { beginAtProvider, giveUpProvider, providerOf } from '../../shared/account/provider-start';
import { LocalAppStateActions } from '../../shared/state/local-app-state-actions';
import type { Agreements, SignInAnswer } from './phone-sign-in.service';
import { ProviderAnswer, ProviderPage } from '../provider-page.service';
import { SignInEvents } from './sign-in-events.service';
import { SignInProgress } from './sign-in-progress.service';

export type SignInProvider = 'apple' | 'google';

/** Signs in through Apple or Google: on a page of theirs, and back here with a code. */
@Injectable({ providedIn: 'root' })
export class ProviderSignIn {
  private readonly authentication = inject(AuthenticationActions);
  private readonly profileActions = inject(ProfileActions);
  private readonly cuvelSSOProvider = inject(CuvelSSOProvider);
  private readonly localAppStateActions = inject(LocalAppStateActions);
  private readonly providerPage = inject(ProviderPage);
  private readonly progress = inject(SignInProgress);
  private readonly events = inject(SignInEvents);
  private readonly redirectUri = inject(ENVIRONMENT).cognitoCallbackRedirectUri;
  private readonly isMobileApp = inject(ENVIRONMENT).isMobileApp;

  /** Answers whether the guest has come further; in a browser, the page of the callback goes on. */
  async start(provider: SignInProvider): Promise<boolean> {
    const { redirectUri } = this;
    const isAway = await this.progress.once(
      () => this.authentication.getOrCreateFromSocial({ provider, redirectUri }),
      async (answer) => {
        if (!answer.redirectUri) throw new Error(`The platform names no page of ${provider}.`);
        await this.providerPage.open(beginAtProvider(provider, answer.redirectUri));
      },
    );
    return !!isAway && this.isMobileApp && this.finish(await this.providerPage.answer());
  }

  /**
   * Signs in who comes back, and answers whether it has worked. A new guest still has to give a phone
   * number then.
   */
  async finish(answer: ProviderAnswer): Promise<boolean> {
    // Who loads the page anew once it has worked has no use for the answer.
    if (['incomplete', 'signed-in'].includes(this.progress.state())) return false;
    const { code, error, error_description } = answer;
    const provider = providerOf(answer);
    this.progress.startAnew();
    // One start has one answer; who loads the page anew on the way asks with it once more.
    if (code && provider) return this.useCode(code, provider).finally(giveUpProvider);
    giveUpProvider();
    if (code) throw new RejectedError(translate('Account.not_begun_here'));
    const hasThoughtBetter = error === 'access_denied' && !error_description;
    if (provider && error && !hasThoughtBetter) {
      throw new RejectedError(error_description || translate('Error.did_not_work'));
    }
    return false;
  }

  private async useCode(code: string, provider: string): Promise<boolean> {
    const answer = await this.progress.once(
      () => this.cuvelSSOProvider.authWithAccessCode(code, this.redirectUri),
      async (user) => {
        await this.authentication.authSuccess(user);
        if (user.phone) this.events.loggedInEvent(provider);
        else this.localAppStateActions.setAuthenticationSSO(provider);
      },
    );
    return !!answer;
  }

  /** Gives what Apple and Google have not told. */
  submitPhone(phone: string, agreements: Agreements): Promise<SignInAnswer | undefined> {
    return this.progress.once(
      () => this.complete(new Profile({ phone, ...agreements })),
      ({ outcome }) => {
        if (outcome !== 'completed') return;
        const provider = this.progress.provider() ?? 'sso';
        this.progress.isNew.set(true);
        this.progress.startAnew();
        this.events.accountCreated(provider, agreements);
      },
    );
  }

  private async complete(profile: Profile): Promise<SignInAnswer> {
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
