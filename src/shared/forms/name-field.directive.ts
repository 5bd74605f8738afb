import { Directive, inject } from '@angular/core';
import { NgControl, ValidatorFn, Validators } from '@angular/forms';
import { FormattedField } from './formatted-field';
import { ProfanityFilter } from './profanity-filter';
import { withoutAccents } from './without-accents';

/** Only allows letters that kitchen printers support. Names from an account may contain accents. */
export const plainLetters: ValidatorFn = ({ value }) =>
  /^[a-z\d' -]*$/i.test(withoutAccents(value)) ? null : { pattern: true };

/** Returns the validators for first and last names. Call this in an injection context. */
export function nameValidators(): ValidatorFn[] {
  return [Validators.maxLength(30), plainLetters, inject(ProfanityFilter).profanityValidator()];
}

/** `<input personName formControlName="firstName" />` shows errors while the guest types. */
@Directive({ selector: 'input[personName]' })
export class NameFieldDirective extends FormattedField {
  private readonly control = inject(NgControl);

  protected override formatInput(): void {
    super.formatInput();
    this.control.control?.markAsTouched();
  }

  protected override format(text: string): string {
    return toPlainName(text);
  }
}

/** Converts a typed name, or one from an account, to the letters that `plainLetters` allows. */
export function toPlainName(text: string): string {
  // Phone keyboards insert a curly apostrophe, as in O’Neil.
  return withoutAccents(text.trimStart().replace(/[‘’]/g, "'"));
}
