import { AfterContentInit, Directive, input } from '@angular/core';
import { AbstractControl, NG_VALIDATORS, ValidationErrors, Validator } from '@angular/forms';
import { FormattedField } from './formatted-field';

const patterns: Partial<Record<string, RegExp>> = {
  us: /\d{5}/,
  ca: /[a-z]\d[a-z][ -]?\d[a-z]\d/i,
};

/** Formats ZIP codes of the United States, and postal codes of Canada with a dash. */
export function formatZipCode(text: string, previous = ''): string {
  const code = text.replace(/[^a-z\d]/gi, '').toUpperCase();
  if (code.length < 3 || !/[A-Z]/.test(code)) return code.slice(0, 5);
  const isDeletingDash = text.length === 3 && previous.length > 3;
  return isDeletingDash ? code : `${code.slice(0, 3)}-${code.slice(3, 6)}`;
}

/**
 * `<input zip-code formControlName="zip" />` formats a code. With `countries`, it also validates
 * it.
 */
@Directive({
  selector: 'input[zip-code]',
  providers: [{ provide: NG_VALIDATORS, useExisting: ZipCodeDirective, multi: true }],
})
export class ZipCodeDirective extends FormattedField implements AfterContentInit, Validator {
  readonly countries = input<string[]>([]);

  /** Formats the initial value. */
  ngAfterContentInit(): void {
    this.formatInput();
  }

  validate({ value }: AbstractControl): ValidationErrors | null {
    const countries = this.countries();
    const isValid = countries.some((country) => patterns[country]?.test(value ?? ''));
    return isValid || !countries.length ? null : { pattern: true };
  }

  protected override format(text: string, previous: string): string {
    return formatZipCode(text, previous);
  }
}
