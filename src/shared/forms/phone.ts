import { Directive } from '@angular/core';
import { FormattedField } from './formatted-field';

/** How a number is sent and compared: its digits, without the country code. */
export function phoneDigits(text: string | null | undefined): string {
  return (text ?? '').replace(/\D/g, '').replace(/^1(?=\d{10}$)/, '');
}

/**
 * "(555) 234-5678", or as much of it as the text has. Neither area codes nor exchange codes begin
 * with 0 or 1, so these are slips, or the country code.
 */
export function formatPhone(text: string | null | undefined): string {
  const digits = phoneDigits(text)
    .replace(/^[01]+/, '')
    .replace(/^(\d{3})[01]+/, '$1');
  if (digits.length <= 3) return digits;
  const line = digits.slice(6, 10);
  return `(${digits.slice(0, 3)}) ${digits.slice(3, 6)}${line && `-${line}`}`;
}

/** A restaurant's number to read: without an area code, or with an extension, it stays as it came. */
export function phoneLabel(text: string | null | undefined): string {
  const digits = phoneDigits(text);
  return digits.length === 10 ? digits.replace(/(...)(...)/, '($1) $2-') : (text ?? '');
}

/** `<input phone type="tel" formControlName="phone" />` */
@Directive({ selector: 'input[phone]' })
export class PhoneFieldDirective extends FormattedField {
  protected override format(text: string): string {
    return formatPhone(text);
  }
}
