// The month in which a card runs out, as guests type it and as the platform takes it.
import { Directive } from '@angular/core';
import type { AbstractControl, ValidationErrors } from '@angular/forms';
import { clock } from '../core/time/clock';
import { FormattedField } from '../shared/forms/formatted-field';

/** "05 / 29", however it was typed or filled in: "529", "05/2029". */
export function formatExpiry(text: string): string {
  const digits = text
    .replace(/\D/g, '')
    .replace(/^([2-9])/, '0$1')
    .replace(/^(\d\d)20(\d\d)$/, '$1$2')
    .slice(0, 4);
  return digits.length > 2 ? `${digits.slice(0, 2)} / ${digits.slice(2)}` : digits;
}

/** Month and year as the platform takes them, without a leading zero: "5" and "2029". */
export function readExpiry(text: string): { expirymonth: string; expiryyear: string } | undefined {
  const [, month, year] = /^(0[1-9]|1[0-2]) \/ (\d\d)$/.exec(text) ?? [];
  if (!month || !year) return undefined;
  // No card is good for decades: "75" is long past.
  const century = Number(year) < 69 ? 20 : 19;
  return { expirymonth: `${Number(month)}`, expiryyear: `${century}${year}` };
}

export function isGoodExpiry({ value }: AbstractControl<string>): ValidationErrors | null {
  if (!value) return { expiry: 'Error.required_input.exp_required' };
  if (!readExpiry(value)) return { expiry: 'Error.card.expiry_incomplete' };
  return hasExpired(value) ? { expiry: 'Error.expiry_error' } : null;
}

/** A card is good until the end of its month, which comes later here than in Greenwich. */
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
