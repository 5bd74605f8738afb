import { Directive } from '@angular/core';
import type { ValidatorFn } from '@angular/forms';
import { FormattedField } from './formatted-field';

/**
 * Month, slash and day, each of which may be incomplete. A guest who replaces the month may type a
 * second slash.
 */
const typedDate = /^(0[1-9]|1[0-2]|\d)(\/*)(0[1-9]|[12]\d|3[01]|\d)?/;

/** Formats a birthday as "MM/DD" while the guest types, and drops invalid characters. */
export function formatBirthday(text: string, previous = ''): string {
  // Don't reformat while the guest is deleting.
  if (text.length < previous.length) return text;
  // The guest replaces the month, and a second digit may follow.
  if (previous.startsWith('/') && /^[01]\//.test(text)) return text;
  const [, month, slash, day = ''] = typedDate.exec(text.replace(/[^\d/]/g, '')) ?? [];
  if (!month || month === '0' || (month === '1' && !slash)) return month ?? '';
  return `${month.padStart(2, '0')}/${/^[4-9]$/.test(day) ? `0${day}` : day}`;
}

/** Sets the error `invalidDate`. An empty field is valid. */
export function birthdayValidator(): ValidatorFn {
  return ({ value }) => {
    if (!value) return null;
    const [, month, day] = /^(\d\d)\/(\d\d)$/.exec(value)?.map(Number) ?? [];
    // Uses a leap year, so that February 29 is valid.
    const date = new Date(Date.UTC(2024, month! - 1, day));
    return date.getUTCMonth() === month! - 1 && date.getUTCDate() === day
      ? null
      : { invalidDate: true };
  };
}

/**
 * Converts "07/04" to the format of a profile. We don't ask for the year, so this uses a leap year.
 */
export function birthdayToProfile(typed: string): string {
  return `2000-${typed.replace('/', '-')}`;
}

/** Converts "1990-07-04" to "07/04". */
export function birthdayFromProfile(stored: string | null | undefined): string | undefined {
  return stored?.slice(5, 10).replace('-', '/');
}

/** `<input birthday formControlName="birthday" />` */
@Directive({
  selector: 'input[birthday]',
  host: { inputmode: 'numeric', maxlength: '5', '(change)': 'completeMonth()' },
})
export class BirthdayFieldDirective extends FormattedField {
  protected override format(text: string, previous: string): string {
    return formatBirthday(text, previous);
  }

  /** Once the guest leaves the field, no second digit of a replaced month can follow. */
  protected completeMonth(): void {
    if (/^[1-9]\//.test(this.input.value)) this.formatInput();
  }
}
