import { Directive, inject } from '@angular/core';
import { NgControl } from '@angular/forms';
import { FormattedField } from './formatted-field';

/** `<input personName formControlName="firstName" />` says while the guest types what is wrong. */
@Directive({ selector: 'input[personName]' })
export class NameFieldDirective extends FormattedField {
  private readonly control = inject(NgControl);

  protected override tidy(): void {
    super.tidy();
    this.control.control?.markAsTouched();
  }

  protected override format(text: string): string {
    return text.trimStart();
  }
}
