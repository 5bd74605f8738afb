// Format a gift card's number and PIN while the guest types.
import { Directive } from '@angular/core';
import { FormattedField } from '../../../shared/forms/formatted-field';

/** `<input gift-card-number formControlName="number" />` shows "6006 4900 0000 0025". */
@Directive({ selector: 'input[gift-card-number]' })
export class GiftCardNumberDirective extends FormattedField {
  protected override format(text: string): string {
    const digits = text.replace(/\D/g, '').slice(0, 16);
    return digits.replace(/\d{4}(?=\d)/g, '$& ');
  }
}

/** `<input gift-card-pin formControlName="pin" />` */
@Directive({ selector: 'input[gift-card-pin]' })
export class GiftCardPinDirective extends FormattedField {
  protected override format(text: string): string {
    return text.replace(/\D/g, '').slice(0, 3);
  }
}
