import { inject, Injectable } from '@angular/core';
import { AuthenticationActions } from '../../api/store-actions/authentication-actions';
import { dayjs } from '../../core/time/dayjs';
import { LocalAppStateActions } from '../../shared/state/local-app-state-actions';
import { PhoneSignIn, SignInAnswer, SignUpDetails } from './phone-sign-in.service';
import { SignInEvents } from './sign-in-events.service';
import { SignInProgress } from './sign-in-progress.service';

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
  submitPhone(phone: string): Promise<SignInAnswer | undefined> {
    return this.progress.runExclusive(
      () => this.phoneSignIn.tryLogin(phone),
      (answer) => {
        if (answer.outcome !== 'code-sent' && answer.outcome !== 'no-account') return;
        const mode = answer.outcome === 'code-sent' ? 'login' : 'signup';
        this.localAppStateActions.setAuthenticationMode(mode);
        this.localAppStateActions.setAuthenticationPhone(phone);
        this.localAppStateActions.setAuthRequestId(answer.requestId);
      },
    );
  }

  /** Submits the details of a new guest, who then gets a code. */
  submitDetails(details: SignUpDetails): Promise<SignInAnswer | undefined> {
    return this.requestCode(details);
  }

  /**
   * Sends a new code and starts the countdown until the next one. If sending fails, removes the
   * countdown, so that the guest can retry at once.
   */
  async sendAnotherCode(): Promise<SignInAnswer | undefined> {
    this.localAppStateActions.setOtpCountdown(dayjs());
    const asked = await this.requestCode(this.progress.details());
    const answer = asked?.outcome === 'taken' ? await this.resolveTakenEmail() : asked;
    if (answer && answer.outcome !== 'code-sent') this.localAppStateActions.setOtpCountdown(null);
    return answer;
  }

  /**
   * Handles a new guest's e-mail address that is already taken. If the guest's own sign-up
   * succeeded but its response was lost, this signs them in. Otherwise, they need another address.
   */
  private async resolveTakenEmail(): Promise<SignInAnswer | undefined> {
    const details = this.progress.details();
    const answer = await this.submitPhone(this.progress.phone());
    if (!answer || answer.outcome === 'failed') return answer;
    this.progress.details.set(undefined);
    if (answer.outcome === 'code-sent') return answer;
    this.progress.rejectedDetails.set(details);
    return { outcome: 'taken' };
  }

  private requestCode(details?: SignUpDetails): Promise<SignInAnswer | undefined> {
    return this.progress.runExclusive(
      () => this.send(details),
      (answer) => {
        if (answer.outcome !== 'code-sent') return;
        this.localAppStateActions.setAuthRequestId(answer.requestId);
        this.progress.details.set(details);
      },
    );
  }

  async submitCode(code: string): Promise<SignInAnswer | undefined> {
    const details = this.progress.details();
    const answer = await this.progress.runExclusive(
      () => this.send(details, code),
      async (answer) => {
        if (answer.outcome !== 'signed-in') return;
        await this.authentication.authSuccess(answer.user);
        this.progress.isNew.set(!!details);
        this.progress.reset();
        if (details) this.events.accountCreated('phone', details);
        else this.events.loggedInEvent('phone');
      },
    );
    const isUsedUp = answer?.outcome === 'wrong-code' && code === this.unansweredCode;
    this.unansweredCode = answer?.outcome === 'failed' ? code : undefined;
    if (isUsedUp) return this.sendAnotherCode();
    return answer?.outcome === 'taken' ? this.resolveTakenEmail() : answer;
  }

  /** Sends a sign-up if there are details, otherwise a login. A code completes either one. */
  private send(details?: SignUpDetails, code?: string): Promise<SignInAnswer> {
    const phone = this.progress.phone();
    const requestId = this.progress.requestId();
    if (details) return this.phoneSignIn.trySignUp({ ...details, phone }, code, requestId);
    return this.phoneSignIn.tryLogin(phone, code, code && requestId);
  }
}
