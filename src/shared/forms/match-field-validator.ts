import { AbstractControl, ValidatorFn } from '@angular/forms';

/** Requires the same value as another control of the group, for example to confirm a password. */
export function matchFieldValidator(otherName: string): ValidatorFn {
  let other: AbstractControl | null = null;

  return (control) => {
    if (!control.parent) return null;
    if (!other) {
      other = control.parent.get(otherName);
      if (!other) {
        throw new Error('matchFieldValidator(): other control is not found in parent group');
      }
      other.valueChanges.subscribe(() => control.updateValueAndValidity());
    }
    return control.value === other.value ? null : { matchField: true };
  };
}
