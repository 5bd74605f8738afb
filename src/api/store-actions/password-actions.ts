import { inject, Injectable } from '@angular/core';
import { CuvelSSOProvider } from '../../core/user/cuvel-sso-provider';
import { PasswordChange } from '../../core/user/sign-up-requests';
import { CurrentUser } from './current-user';
import { FailureActions } from './failure-actions';

/** Changes a password, or finds a way back in without one. */
@Injectable({ providedIn: 'root' })
export class PasswordActions {
  private readonly cuvelSSOProvider = inject(CuvelSSOProvider);
  private readonly currentUser = inject(CurrentUser);
  private readonly failures = inject(FailureActions);

  updatePassword(form: PasswordChange): Promise<unknown> {
    return this.cuvelSSOProvider.updatePassword(form, this.currentUser.get());
  }

  forgotPassword(email: string): Promise<unknown> {
    return this.failures.recorded(this.cuvelSSOProvider.forgotPassword(email));
  }

  confirmForgotPassword(form: object): Promise<unknown> {
    return this.failures.recorded(this.cuvelSSOProvider.confirmForgotPassword(form));
  }

  resendConfirmationCode(email: string): Promise<unknown> {
    return this.failures.recorded(this.cuvelSSOProvider.resendConfirmationCode(email));
  }
}
