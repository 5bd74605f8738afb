import { Component, inject, input } from '@angular/core';
import { FormControl, ReactiveFormsModule, Validators } from '@angular/forms';
import { PasswordActions } from '../../api/store-actions/password-actions';
import { emailPatternValidator } from '../../shared/forms/email-pattern-validator';
import { FieldComponent } from '../../shared/forms/field.component';
import { showErrors } from '../../shared/forms/show-errors';
import { TranslatePipe } from '../../shared/texts/translate.pipe';
import { SectionChange, SectionOutcomeComponent } from '../section-change';

/** Sends an e-mail with a link to reset the password. */
@Component({
  selector: 'app-forgot-password',
  templateUrl: './forgot-password.component.html',
  styleUrl: '../sign-in/steps/sign-in-form.scss',
  imports: [FieldComponent, ReactiveFormsModule, SectionOutcomeComponent, TranslatePipe],
  providers: [SectionChange],
})
export class ForgotPasswordComponent {
  private readonly passwordActions = inject(PasswordActions);
  protected readonly change = inject(SectionChange);

  /** A text key. */
  readonly introduction = input('Account.forgot_password_body_text');

  protected readonly email = new FormControl('', {
    nonNullable: true,
    validators: [Validators.required, Validators.maxLength(60), emailPatternValidator()],
  });

  protected async submit(event: Event): Promise<void> {
    event.preventDefault();
    if (this.change.busy()) return;
    showErrors(this.email);
    if (this.email.invalid) return;
    await this.change.save(
      () => this.passwordActions.forgotPassword(this.email.value.trim()),
      'Success.reset_password',
    );
  }
}
