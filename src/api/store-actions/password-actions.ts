/*
 * Passes password requests to the identity provider that the environment names. Resets go to an
 * older client for SessionM and to the general provider otherwise; the other calls use the general
 * provider in both cases. Failures are recorded in the store, except those of `updatePassword()`.
 */
import { inject, Injectable } from '@angular/core';
import { ENVIRONMENT } from '../../core/config/environment';
import { lazy } from '../../core/lazy';
import { CuvelSSOProvider } from '../../core/user/cuvel-sso-provider';
import { PasswordChange, PasswordReset } from '../../core/user/sign-up-requests';
import { loadLegacyIDP } from '../identity/older-clients';
import { CurrentUser } from './current-user';
import { FailureActions } from './failure-actions';

/** Changes and resets passwords. */
@Injectable({ providedIn: 'root' })
export class PasswordActions {
  private readonly cuvelSSOProvider = inject(CuvelSSOProvider);
  private readonly currentUser = inject(CurrentUser);
  private readonly failures = inject(FailureActions);
  /**
   * Read once, when the service is created, so a later change of the environment has no effect
   * here.
   */
  private readonly isAtSessionM = inject(ENVIRONMENT).ssoProvider === 'SESSIONM';
  private readonly cuvelLegacyIDPService = lazy(loadLegacyIDP);

  /**
   * Failures go to the caller alone, who has to show them.
   */
  updatePassword(form: PasswordChange): Promise<unknown> {
    return this.cuvelSSOProvider.updatePassword(form, this.currentUser.get());
  }

  /** Requests a password reset. SessionM sends its own emails and takes the new password itself. */
  async forgotPassword(email: string): Promise<unknown> {
    // The client is loaded before `recordIfFails()` is called, so that covers the request and not
    // the loading.
    const provider = this.isAtSessionM ? await this.cuvelLegacyIDPService() : this.cuvelSSOProvider;
    return this.failures.recordIfFails(provider.forgotPassword(email));
  }

  async confirmForgotPassword(form: PasswordReset): Promise<unknown> {
    return this.failures.recordIfFails(
      this.isAtSessionM
        ? (await this.cuvelLegacyIDPService()).sessionmResetPassword(form)
        : this.cuvelSSOProvider.confirmForgotPassword(form),
    );
  }

  resendConfirmationCode(email: string): Promise<unknown> {
    return this.failures.recordIfFails(this.cuvelSSOProvider.resendConfirmationCode(email));
  }
}
