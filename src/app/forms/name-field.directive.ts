import { Directive, inject } from '@angular/core';
import { NgControl, ValidatorFn, Validators } from '@angular/forms';
import { FormattedField } from './formatted-field';
import { ProfanityFilter } from './profanity-filter';

/** What every given first or last name keeps to; a form asks for it where it injects its services. */
export function nameValidators(): ValidatorFn[] {
  return [
    Validators.maxLength(30),
    Validators.pattern(/^[a-z\d' -]*$/i),
    inject(ProfanityFilter).profanityValidator(),
  ];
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
    // Phone keyboards write O’Neil, and kitchens print José without his accent.
    return text.trimStart().replace(/[‘’]/g, "'").normalize('NFD').replace(/\p{M}/gu, '');
  }
}
