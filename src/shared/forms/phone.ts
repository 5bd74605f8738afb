import { Directive } from '@angular/core';
import { FormattedField } from './formatted-field';

/** Returns the digits without the country code, to send or compare a number. */
export function phoneDigits(text: string | null | undefined): string {
  return (text ?? '').replace(/\D/g, '').replace(/^1(?=\d{10}$)/, '');
}

/**
 * Formats a number as "(555) 234-5678", even if it's incomplete. Area codes and exchange codes
 * can't start with 0 or 1, so these digits are typos or the country code.
 */
export function formatPhone(text: string | null | undefined): string {
  return groupDigits(
    phoneDigits(text)
      .replace(/^[01]+/, '')
      .replace(/^(\d{3})[01]+/, '$1'),
  );
}

function groupDigits(digits: string): string {
  if (digits.length <= 3) return digits;
  const line = digits.slice(6, 10);
  return `(${digits.slice(0, 3)}) ${digits.slice(3, 6)}${line && `-${line}`}`;
}

/**
 * Formats a restaurant's number. Numbers without an area code or with an extension stay unchanged.
 */
export function phoneLabel(text: string | null | undefined): string {
  const digits = phoneDigits(text);
  return digits.length === 10 ? digits.replace(/(...)(...)/, '($1) $2-') : (text ?? '');
}

/** `<input phone type="tel" formControlName="phone" />` */
@Directive({ selector: 'input[phone]' })
export class PhoneFieldDirective extends FormattedField {
  protected override format(text: string): string {
    const digits = phoneDigits(text);
    // While the guest corrects the middle of a number, the digits after it move to other places. So
    // keep even a 0 or 1 at the start of a group.
    const isCorrecting =
      digits.length < 10 && /\d/.test(text.slice(this.input.selectionStart ?? text.length));
    return isCorrecting ? groupDigits(digits) : formatPhone(text);
  }
}
