import type { AbstractControl } from '@angular/forms';

/** Says what is wrong with a field, or with all of a form, also where the guest has not been yet. */
export function showErrors(control: AbstractControl): void {
  control.markAllAsTouched();
  control.markAllAsDirty();
}
