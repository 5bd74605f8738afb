import { inject, Injectable, DOCUMENT } from '@angular/core';

const focusable =
  'a[href], button, input, textarea, select, details, [tabindex]:not([tabindex="-1"])';

/** Finds elements that can have the keyboard focus, and traps the focus inside an element. */
@Injectable({ providedIn: 'root' })
export class A11yService {
  private readonly document = inject(DOCUMENT);

  getKeyboardFocusableElements(root: ParentNode = this.document): HTMLElement[] {
    return [...root.querySelectorAll<HTMLElement>(focusable)].filter(
      (element) => !element.hasAttribute('disabled') && !element.getAttribute('aria-hidden'),
    );
  }

  getFirstKeyboardFocusableElement(root?: ParentNode): HTMLElement | undefined {
    return this.getKeyboardFocusableElements(root)[0];
  }

  keyboardFocusTrap(root: ParentNode, event: KeyboardEvent): void {
    if (event.key !== 'Tab') return;
    const elements = this.getKeyboardFocusableElements(root);
    const [first, last] = [elements[0], elements.at(-1)];
    const [edge, opposite] = event.shiftKey ? [first, last] : [last, first];
    if (!opposite || event.target !== edge) return;
    event.preventDefault();
    opposite.focus();
  }
}
