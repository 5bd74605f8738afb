import type { AbstractControl } from '@angular/forms';

/**
 * Shows the errors of a field or a whole form, even for fields that the guest hasn't visited yet.
 */
export function showErrors(control: AbstractControl): void {
  control.markAllAsTouched();
  control.markAllAsDirty();
}
