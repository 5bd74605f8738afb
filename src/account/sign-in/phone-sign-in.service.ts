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

export interface Agreements {
  termsAndConditions: boolean;
  emailOptIn: boolean;
  smsOptIn: boolean;
}

export interface SignUpDetails extends Agreements {
  firstName: string;
  lastName: string;
  email: string;
}

/** The results of a sign-in request. The platform sends most of them as error statuses. */
export type SignInResult =
  | { outcome: 'code-sent' | 'no-account'; requestId: string }
  | { outcome: 'signed-in'; user: UserData }
  | { outcome: 'taken' | 'wrong-code' | 'completed' }
  | { outcome: 'failed'; message: string };

/**
 * Signs guests in or up by phone. A call without a code has the platform text one. To sign in,
 * repeat the call with this code and the previous response's `requestId` as the challenge token.
 */
@Injectable({ providedIn: 'root' })
export class PhoneSignIn extends ApiClient {
  private readonly store = inject(StoreHandle);
  private readonly signalsService = inject(SignalsService);
  private readonly identity = inject(CuvelIDPService);

  tryLogin(phone: string, code?: string, challengeToken?: string): Promise<SignInResult> {
    return this.requestSignIn(this.platform`/profiles/login`, { phone }, code, challengeToken);
  }

  trySignUp(
    profile: SignUpDetails & { phone: string },
    code?: string,
    challengeToken?: string,
  ): Promise<SignInResult> {
    const source = this.signalsService.authStartedAt() ?? 'unknown';
    return this.requestSignIn(
      this.platform`/profiles`,
      { ...profile, source },
      code,
      challengeToken,
    );
  }

  /** Uses `direct()` to keep sign-in responses out of the log of failed requests. */
  private async requestSignIn(
    url: string,
    fields: object,
    code?: string,
    challengeToken?: string,
  ): Promise<SignInResult> {
    const headers = {
      ...cacheAs('cuvel-user', 600, { refresh: true }),
      'mfa-verification-key': code,
      'x-challenge-token': challengeToken,
    };
    const body = {
      ...fields,
      basketId: this.store.getValue().appState.basket?.id,
      // Signing out stopped push messages to this phone, so register it again.
      ...(code && { ...this.identity.getPushTokens(), externalAccounts: undefined }),
    };
    try {
      const user = await this.direct<UserData | null>('post', url, { headers, body });
      // A success without a code must never sign anyone in, and without a token it can't.
      return code && user?.authToken ? { outcome: 'signed-in', user } : failedResult();
    } catch (failure) {
      return toSignInResult(failure as HttpErrorResponse, code);
    }
  }
}

function toSignInResult(failure: HttpErrorResponse, code?: string): SignInResult {
  const { requestId } = Object(failure.error) as { requestId?: string };
  if (requestId && failure.status === 402) return { outcome: 'code-sent', requestId };
  if (requestId && failure.status === 404) return { outcome: 'no-account', requestId };
  if (failure.status === 409) return { outcome: 'taken' };
  if (failure.status === 422 && code) return { outcome: 'wrong-code' };
  return failedResult(failure);
}

function failedResult(failure?: unknown): SignInResult {
  const { message } = readFailure(failure, translate('Error.unknown_error'));
  return { outcome: 'failed', message };
}
