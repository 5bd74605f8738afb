import { inject, Injectable } from '@angular/core';
import { AuthenticationActions } from '../../api/store-actions/authentication-actions';
import { dayjs } from '../../core/time/dayjs';
import { LocalAppStateActions } from '../../shared/state/local-app-state-actions';
import { PhoneSignIn, SignInResult, SignUpDetails } from './phone-sign-in.service';
import { SignInEvents } from './sign-in-events.service';
import { SignInProgress } from './sign-in-progress.service';

/** A sign-up if there are details, otherwise a login. A code completes either one. */
interface SignInRequest {
  details?: SignUpDetails;
  code?: string;
  /** The id of the request that this one continues. */
  challengeToken?: string;
}

/** The steps of signing in or up with a phone number. */
@Injectable({ providedIn: 'root' })
export class SignInService {
  private readonly phoneSignIn = inject(PhoneSignIn);
  private readonly progress = inject(SignInProgress);
  private readonly events = inject(SignInEvents);
  private readonly authentication = inject(AuthenticationActions);
  private readonly localAppStateActions = inject(LocalAppStateActions);
  /**
   * The code of a request whose response was lost. If the platform now calls it wrong, it was
   * already used.
   */
  private unansweredCode?: string;

  /** Looks up the phone number. If it has an account, the platform texts a code. */
  submitPhone(phone: string): Promise<SignInResult | undefined> {
    return this.progress.runExclusive(
      () => this.phoneSignIn.tryLogin(phone),
      (result) => {
        if (result.outcome !== 'code-sent' && result.outcome !== 'no-account') return;
        const mode = result.outcome === 'code-sent' ? 'login' : 'signup';
        this.localAppStateActions.setAuthenticationMode(mode);
        this.localAppStateActions.setAuthenticationPhone(phone);
        this.localAppStateActions.setAuthRequestId(result.requestId);
      },
    );
  }

  /** Submits the details of a new guest, who then gets a code. */
  submitDetails(details: SignUpDetails): Promise<SignInResult | undefined> {
    return this.requestCode({ details, challengeToken: this.progress.requestId() });
  }

  /**
   * Sends a new code and starts the countdown until the next one. If sending fails, removes the
   * countdown, so that the guest can retry at once.
   */
  async sendAnotherCode(): Promise<SignInResult | undefined> {
    this.localAppStateActions.setOtpCountdown(dayjs());
    // Sends no challenge token, because this starts a new request.
    const firstResult = await this.requestCode({ details: this.progress.details() });
    const result = firstResult?.outcome === 'taken' ? await this.resolveTakenEmail() : firstResult;
    if (result && result.outcome !== 'code-sent') this.localAppStateActions.setOtpCountdown(null);
    return result;
  }

  /**
   * Handles a new guest's e-mail address that is already taken. If the guest's own sign-up
   * succeeded but its response was lost, this signs them in. Otherwise, they need another address.
   */
  private async resolveTakenEmail(): Promise<SignInResult | undefined> {
    const details = this.progress.details();
    const result = await this.submitPhone(this.progress.phone());
    if (!result || result.outcome === 'failed') return result;
    const isOwnAccount = result.outcome === 'code-sent';
    if (details) this.progress.saveSignUp(details, isOwnAccount ? 'editing' : 'email-taken');
    return isOwnAccount ? result : { outcome: 'taken' };
  }

  private requestCode(request: SignInRequest): Promise<SignInResult | undefined> {
    return this.progress.runExclusive(
      () => this.send(request),
      (result) => {
        if (result.outcome !== 'code-sent') return;
        this.localAppStateActions.setAuthRequestId(result.requestId);
        if (request.details) this.progress.saveSignUp(request.details, 'code-sent');
      },
    );
  }

  async submitCode(code: string): Promise<SignInResult | undefined> {
    const details = this.progress.details();
    const result = await this.progress.runExclusive(
      () => this.send({ details, code, challengeToken: this.progress.requestId() }),
      async (result) => {
        if (result.outcome !== 'signed-in') return;
        await this.authentication.authSuccess(result.user);
        this.progress.isNew.set(!!details);
        this.progress.reset();
        if (details) this.events.accountCreated('phone', details);
        else this.events.loggedInEvent('phone');
      },
    );
    const isUsedUp = result?.outcome === 'wrong-code' && code === this.unansweredCode;
    this.unansweredCode = result?.outcome === 'failed' ? code : undefined;
    if (isUsedUp) return this.sendAnotherCode();
    return result?.outcome === 'taken' ? this.resolveTakenEmail() : result;
  }

  private send({ details, code, challengeToken }: SignInRequest): Promise<SignInResult> {
    const phone = this.progress.phone();
    if (details) return this.phoneSignIn.trySignUp({ ...details, phone }, code, challengeToken);
    return this.phoneSignIn.tryLogin(phone, code, challengeToken);
  }
}
