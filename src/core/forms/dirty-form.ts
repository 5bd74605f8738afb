import { FormGroup } from '@angular/forms';

/** Makes every error of a form show; errors that were set by hand go. */
export function dirtyForm(form: FormGroup, emitEvent = true): void {
  form.markAsDirty();
  for (const control of Object.values(form.controls)) {
    control.markAsDirty();
    control.updateValueAndValidity({ emitEvent });
  }
  form.updateValueAndValidity({ emitEvent });
}
