import { Component, inject, input, output, signal } from '@angular/core';
import { FormGroup, ReactiveFormsModule } from '@angular/forms';
import { RouterLink } from '@angular/router';
import { PasswordActions } from '../../api/store-actions/password-actions';
import { showErrors } from '../../shared/forms/show-errors';
import { TranslatePipe } from '../../shared/texts/translate.pipe';
import { SectionChange, SectionOutcomeComponent } from '../section-change';
import { newPasswordControls, NewPasswordFieldsComponent } from './new-password-fields.component';
import { passwordStrength, strengthDescription } from './password-rules';

/** Sets a new password after the guest has followed the link in the reset e-mail. */
@Component({
  selector: 'app-reset-password',
  template: `
    <form novalidate [formGroup]="passwordForm" (ngSubmit)="submit()">
      <h1 class="page-title h2">{{ 'Account.reset_password' | translate }}</h1>
      @if (isDone()) {
        <app-section-outcome />
        <a class="btn--primary" routerLink="/account/get-started">
          {{ 'Common.Labels.log_in' | translate }}
        </a>
      } @else {
        <p>{{ rules }}.</p>
        <app-new-password-fields [form]="passwordForm" />
        <app-section-outcome />
        <button type="submit" class="btn--primary" [attr.aria-busy]="change.busy()">
          {{ 'Account.update_password' | translate }}
        </button>
        @if (change.outcome()?.hasFailed) {
          <button type="button" class="linkbtn--sm" (click)="newLinkRequested.emit()">
            {{ 'Common.Labels.Resend_Email' | translate }}
          </button>
        }
      }
    </form>
  `,
  styleUrl: '../sign-in/steps/sign-in-form.scss',
  imports: [
    NewPasswordFieldsComponent,
    ReactiveFormsModule,
    RouterLink,
    SectionOutcomeComponent,
    TranslatePipe,
  ],
  providers: [SectionChange],
})
export class ResetPasswordComponent {
  private readonly passwordActions = inject(PasswordActions);
  protected readonly change = inject(SectionChange);

  /** The token and user from the link. */
  readonly verificationToken = input.required<string>();
  readonly userId = input<string>();
  readonly newLinkRequested = output();

  protected readonly passwordForm = new FormGroup(newPasswordControls(passwordStrength()));
  protected readonly rules = strengthDescription;
  protected readonly isDone = signal(false);

  protected async submit(): Promise<void> {
    if (this.change.busy()) return;
    showErrors(this.passwordForm);
    if (this.passwordForm.invalid) return;
    const form = {
      id: this.userId(),
      verificationToken: this.verificationToken(),
      password: this.passwordForm.getRawValue().newpassword,
    };
    const reset = () => this.passwordActions.confirmForgotPassword(form);
    this.isDone.set(await this.change.save(reset, 'Success.reset_password_basic'));
  }
}
