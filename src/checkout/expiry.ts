// Formats and checks the expiration dates of cards.
import { Directive } from '@angular/core';
import type { AbstractControl, ValidationErrors } from '@angular/forms';
import { clock } from '../core/time/clock';
import { FormattedField } from '../shared/forms/formatted-field';

/** Formats input such as "529", "5/29" or "05/2029" as "05 / 29". */
export function formatExpiry(text: string): string {
  const digits = text
    .replace(/^([1-9])\//, '0$1')
    .replace(/\D/g, '')
    .replace(/^([2-9])/, '0$1')
    .replace(/^(\d\d)20(\d\d)/, '$1$2');
  const month = digits.slice(0, 2);
  // While the guest types "2029", the year is "202" for a moment.
  const year = digits.slice(2, /^..20\d/.test(digits) ? 5 : 4);
  return year ? `${month} / ${year}` : month;
}

/** Returns month and year in the platform's format: "5" and "2029". */
export function readExpiry(text: string): { expirymonth: string; expiryyear: string } | undefined {
  const [, month, year] = /^(0[1-9]|1[0-2]) \/ (\d\d)$/.exec(text) ?? [];
  if (!month || !year) return undefined;
  // "75" means 1975: no card is valid for decades.
  const century = Number(year) < 69 ? 20 : 19;
  return { expirymonth: `${Number(month)}`, expiryyear: `${century}${year}` };
}

export function validateExpiry({ value }: AbstractControl<string>): ValidationErrors | null {
  if (!value) return { expiry: 'Error.required_input.exp_required' };
  if (!readExpiry(value)) return { expiry: 'Error.card.expiry_incomplete' };
  return hasExpired(value) ? { expiry: 'Error.expiry_error' } : null;
}

/** A card is valid until its month ends in all US time zones, at the latest 12 hours after UTC. */
export function hasExpired(text: string): boolean {
  const expiry = readExpiry(formatExpiry(text));
  return !!expiry && Date.UTC(+expiry.expiryyear, +expiry.expirymonth, 1, 12) < clock.now();
}

/** `<input expiry formControlName="expiry" />` */
@Directive({ selector: 'input[expiry]' })
export class ExpiryFieldDirective extends FormattedField {
  protected override format(text: string): string {
    return formatExpiry(text);
  }
}
