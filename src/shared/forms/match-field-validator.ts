import { AbstractControl, ValidatorFn } from '@angular/forms';

/** A control that must repeat another one of its group, such as a new password. */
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
