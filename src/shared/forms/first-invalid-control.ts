import type { FormGroup } from '@angular/forms';
import { scrollToMiddle } from '../animation/reduced-motion';
import { showErrors } from './show-errors';

/**
 * Shows all errors of a form and moves the focus to the first invalid field. `page` is the element
 * that contains the fields, because other pages may have fields of the same names.
 */
export function scrollToFirstInvalidControl(form: FormGroup, page: ParentNode): void {
  const invalid = Object.entries(form.controls).filter(([, control]) => control.errors);
  for (const [, control] of invalid) showErrors(control);
  const selectors = invalid.map(([name]) => `[id="${name}"], [formcontrolname="${name}"]`);
  const field = selectors.length && page.querySelector<HTMLElement>(selectors.join());
  if (!field) return;
  scrollToMiddle(field);
  field.focus({ preventScroll: true });
}
