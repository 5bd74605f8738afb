import type { FormGroup } from '@angular/forms';
import { scrollToMiddle } from '../animation/reduced-motion';
import { showErrors } from './show-errors';

/**
 * Shows every error of a form and takes the guest to the first one. `page` is the element in which
 * the fields lie: other pages may have fields of these names.
 */
export function scrollToFirstInvalidControl(form: FormGroup, page: ParentNode): void {
  const invalid = Object.entries(form.controls).filter(([, control]) => control.errors);
  for (const [, control] of invalid) showErrors(control);
  const [name] = invalid[0] ?? [];
  const field =
    name && page.querySelector<HTMLElement>(`[id="${name}"], [formcontrolname="${name}"]`);
  if (!field) return;
  scrollToMiddle(field);
  field.focus({ preventScroll: true });
}
