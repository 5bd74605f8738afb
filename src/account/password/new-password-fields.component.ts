import { Component, input } from '@angular/core';
import { FormControl, FormGroup, ValidatorFn, Validators } from '@angular/forms';
import { matchFieldValidator } from '../../shared/forms/match-field-validator';
import { TranslatePipe } from '../../shared/texts/translate.pipe';
import { PasswordFieldComponent } from './password-field.component';

/** Creates the controls for a new password and its confirmation. */
export function newPasswordControls(rule: ValidatorFn) {
  const password = (...validators: ValidatorFn[]) =>
    new FormControl('', { nonNullable: true, validators: [Validators.required, ...validators] });
  return {
    newpassword: password(Validators.maxLength(25), rule),
    newpasswordconfirm: password(matchFieldValidator('newpassword')),
  };
}

/** The fields for the controls of `newPasswordControls()`. */
@Component({
  selector: 'app-new-password-fields',
  template: `
    <app-password-field
      name="new-password"
      [label]="(label() | translate) + mark()"
      [control]="form().controls.newpassword"
      [errorTexts]="{
        required: 'Error.required_input.please_enter_password',
        maxlength: 'Error.password.max',
      }"
    />
    <app-password-field
      name="confirm-password"
      [label]="('Account.confirm_password' | translate) + mark()"
      [control]="form().controls.newpasswordconfirm"
      [errorTexts]="{
        required: 'Error.password.confirm_new_password_required',
        matchField: 'Error.password.do_not_match',
      }"
    />
  `,
  styles: `
    :host {
      display: grid;
      gap: var(--space-standard);
    }
  `,
  imports: [PasswordFieldComponent, TranslatePipe],
})
export class NewPasswordFieldsComponent {
  /** The form may have other controls too. */
  readonly form = input.required<
    FormGroup & { controls: ReturnType<typeof newPasswordControls> }
  >();
  readonly label = input('Account.new_password');
  /** The mark for required fields. It's empty in forms that mark optional fields instead. */
  readonly mark = input('*');
}
