import { Directive } from '@angular/core';
import type { ValidatorFn } from '@angular/forms';
import { FormattedField } from './formatted-field';

/** Month, slash and day, each perhaps still half typed. */
const typedDate = /^(0[1-9]|1[0-2]|\d)(\/?)(0[1-9]|[12]\d|3[01]|\d)?/;

/** Helps a guest to type "MM/DD", and drops what leads to no date. */
export function formatBirthday(text: string, previous = ''): string {
  // Nothing may grow back under the guest who deletes it.
  if (text.length < previous.length) return text;
  const [, month, slash, day = ''] = typedDate.exec(text.replace(/[^\d/]/g, '')) ?? [];
  if (!month || month === '0' || (month === '1' && !slash)) return month ?? '';
  return `${month.padStart(2, '0')}/${/^[4-9]$/.test(day) ? `0${day}` : day}`;
}

/** Gives a field the error `invalidDate`, unless it is empty. */
export function birthdayValidator(): ValidatorFn {
  return ({ value }) => {
    if (!value) return null;
    const [, month, day] = /^(\d\d)\/(\d\d)$/.exec(value)?.map(Number) ?? [];
    // In a leap year every birthday exists.
    const date = new Date(Date.UTC(2024, month! - 1, day));
    return date.getUTCMonth() === month! - 1 && date.getUTCDate() === day
      ? null
      : { invalidDate: true };
  };
}

/** "07/04" as a profile has it. Nobody is asked for the year; in this one every birthday exists. */
export function storedBirthday(typed: string): string {
  return `2000-${typed.replace('/', '-')}`;
}

/** "1990-07-04" as "07/04". */
export function shownBirthday(stored: string | null | undefined): string | undefined {
  return stored?.slice(5, 10).replace('-', '/');
}

/** `<input birthday formControlName="birthday" />` */
@Directive({ selector: 'input[birthday]', host: { inputmode: 'numeric', maxlength: '5' } })
export class BirthdayFieldDirective extends FormattedField {
  protected override format(text: string, previous: string): string {
    return formatBirthday(text, previous);
  }
}
