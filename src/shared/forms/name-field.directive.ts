import { Directive, inject } from '@angular/core';
import { NgControl, ValidatorFn, Validators } from '@angular/forms';
import { FormattedField } from './formatted-field';
import { ProfanityFilter } from './profanity-filter';

/** Kitchens print plain letters. Names that come from an account may have kept their accents. */
export const plainLetters: ValidatorFn = ({ value }) =>
  /^[a-z\d' -]*$/i.test(withoutAccents(value)) ? null : { pattern: true };

/** What every given first or last name keeps to; a form asks for it where it injects its services. */
export function nameValidators(): ValidatorFn[] {
  return [Validators.maxLength(30), plainLetters, inject(ProfanityFilter).profanityValidator()];
}

/** `<input personName formControlName="firstName" />` says while the guest types what is wrong. */
@Directive({ selector: 'input[personName]' })
export class NameFieldDirective extends FormattedField {
  private readonly control = inject(NgControl);

  protected override tidy(): void {
    super.tidy();
    this.control.control?.markAsTouched();
  }

  protected override format(text: string): string {
    // Phone keyboards write O’Neil.
    return withoutAccents(text.trimStart().replace(/[‘’]/g, "'"));
  }
}

function withoutAccents(text: string): string {
  return text.normalize('NFD').replace(/\p{M}/gu, '');
}
