import { inject, Injectable } from '@angular/core';
import { AuthenticationActions } from '../../api/store-actions/authentication-actions';
import { dayjs } from '../../core/time/dayjs';
import { LocalAppStateActions } from '../../shared/state/local-app-state-actions';
import { PhoneSignIn, SignInAnswer, SignUpDetails } from './phone-sign-in.service';
import { SignInEvents } from './sign-in-events.service';
import { SignInProgress } from './sign-in-progress.service';

/** What a guest can do on the way from a phone number into an account. */
@Injectable({ providedIn: 'root' })
export class SignInService {
  private readonly phoneSignIn = inject(PhoneSignIn);
  private readonly progress = inject(SignInProgress);
  private readonly events = inject(SignInEvents);
  private readonly authentication = inject(AuthenticationActions);
  private readonly localAppStateActions = inject(LocalAppStateActions);
  /** The code that got no answer: it may be used up, and is then no typing error. */
  private unheardCode?: string;

  /** Has a code texted to who has an account. */
  submitPhone(phone: string): Promise<SignInAnswer | undefined> {
    return this.progress.once(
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

  /** Has a code texted to a new guest. */
  submitDetails(details: SignUpDetails): Promise<SignInAnswer | undefined> {
    return this.askForCode(details);
  }

  /** The next one can be had after a while; a code that was not sent keeps nobody waiting. */
  async sendAnotherCode(): Promise<SignInAnswer | undefined> {
    this.localAppStateActions.setOtpCountdown(dayjs());
    const asked = await this.askForCode(this.progress.details());
    const answer = asked?.outcome === 'taken' ? await this.findOwner() : asked;
    if (answer && answer.outcome !== 'code-sent') this.localAppStateActions.setOtpCountdown(null);
    return answer;
  }

  /**
   * The e-mail of a new guest has an account. It is theirs when its answer got lost, and a log-in leads
   * into it; else they have to give another one.
   */
  private async findOwner(): Promise<SignInAnswer | undefined> {
    const details = this.progress.details();
    const answer = await this.submitPhone(this.progress.phone());
    if (!answer || answer.outcome === 'failed') return answer;
    this.progress.details.set(undefined);
    if (answer.outcome === 'code-sent') return answer;
    this.progress.refused.set(details);
    return { outcome: 'taken' };
  }

  private askForCode(details?: SignUpDetails): Promise<SignInAnswer | undefined> {
    return this.progress.once(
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
    const answer = await this.progress.once(
      () => this.send(details, code),
      async (answer) => {
        if (answer.outcome !== 'signed-in') return;
        await this.authentication.authSuccess(answer.user);
        this.progress.isNew.set(!!details);
        this.progress.startAnew();
        if (details) this.events.accountCreated('phone', details);
        else this.events.loggedInEvent('phone');
      },
    );
    const isUsedUp = answer?.outcome === 'wrong-code' && code === this.unheardCode;
    this.unheardCode = answer?.outcome === 'failed' ? code : undefined;
    if (isUsedUp) return this.sendAnotherCode();
    return answer?.outcome === 'taken' ? this.findOwner() : answer;
  }

  /** Details make it a sign-up, a code makes it the last step of either. */
  private send(details?: SignUpDetails, code?: string): Promise<SignInAnswer> {
    const phone = this.progress.phone();
    const requestId = this.progress.requestId();
    if (details) return this.phoneSignIn.trySignUp({ ...details, phone }, code, requestId);
    return this.phoneSignIn.tryLogin(phone, code, code && requestId);
  }
}
