import { HttpErrorResponse } from '@angular/common/http';
import { inject, Injectable } from '@angular/core';
import { ApiClient } from '../../api/api-client';
import { cacheAs } from '../../api/cache/cache-headers';
import { readFailure } from '../../api/failure';
import { CuvelIDPService } from '../../api/identity/cuvel-idp.service';
import { SignalsService } from '../../core/signals/signals.service';
import { StoreHandle } from '../../core/state/root-state';
import { translate } from '../../core/texts/translate';
import type { UserData } from '../../core/user/user';

/** What a new guest agrees to. */
export interface Agreements {
  termsAndConditions: boolean;
  emailOptIn: boolean;
  smsOptIn: boolean;
}

/** What a new guest tells of themselves. */
export interface SignUpDetails extends Agreements {
  firstName: string;
  lastName: string;
  email: string;
}

/** What the platform says on the way into an account; most of it comes as an error status. */
export type SignInAnswer =
  | { outcome: 'code-sent' | 'no-account'; requestId: string }
  | { outcome: 'signed-in'; user: UserData }
  | { outcome: 'taken' | 'wrong-code' | 'completed' }
  | { outcome: 'failed'; message: string };

/**
 * Signs in and up by phone. A call without a code has one texted; the same call with it, and with
 * the id of the answer before as challenge token, signs in.
 */
@Injectable({ providedIn: 'root' })
export class PhoneSignIn extends ApiClient {
  private readonly store = inject(StoreHandle);
  private readonly signalsService = inject(SignalsService);
  private readonly identity = inject(CuvelIDPService);

  tryLogin(phone: string, code?: string, challengeToken?: string): Promise<SignInAnswer> {
    return this.ask(this.platform`/profiles/login`, { phone }, code, challengeToken);
  }

  trySignUp(
    profile: SignUpDetails & { phone: string },
    code?: string,
    challengeToken?: string,
  ): Promise<SignInAnswer> {
    const source = this.signalsService.authStartedAt() ?? 'unknown';
    return this.ask(this.platform`/profiles`, { ...profile, source }, code, challengeToken);
  }

  /** Goes past the log of failed requests: the answers of a sign-in are nobody else's business. */
  private async ask(
    url: string,
    fields: object,
    code?: string,
    challengeToken?: string,
  ): Promise<SignInAnswer> {
    const headers = {
      ...cacheAs('cuvel-user', 600, { renewed: true }),
      'mfa-verification-key': code,
      'x-challenge-token': challengeToken,
    };
    const body = {
      ...fields,
      basketId: this.store.getValue().appState.basket?.id,
      // Who signs out gets no push messages until the platform knows this phone again.
      ...(code && { ...this.identity.getPushTokens(), externalAccounts: undefined }),
    };
    try {
      const user = await this.direct<UserData>('post', url, { headers, body });
      // Nobody is signed in by a number alone.
      return code ? { outcome: 'signed-in', user } : failed();
    } catch (failure) {
      return read(failure as HttpErrorResponse, code);
    }
  }
}

function read(failure: HttpErrorResponse, code?: string): SignInAnswer {
  const { requestId } = Object(failure.error) as { requestId?: string };
  if (requestId && failure.status === 402) return { outcome: 'code-sent', requestId };
  if (requestId && failure.status === 404) return { outcome: 'no-account', requestId };
  if (failure.status === 409) return { outcome: 'taken' };
  if (failure.status === 422 && code) return { outcome: 'wrong-code' };
  return failed(failure);
}

function failed(failure?: unknown): SignInAnswer {
  const { message } = readFailure(failure, translate('Error.unknown_error'));
  return { outcome: 'failed', message };
}
