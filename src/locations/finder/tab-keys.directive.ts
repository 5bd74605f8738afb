import { Directive, ElementRef, inject } from '@angular/core';

const steps: Record<string, number> = { ArrowLeft: -1, ArrowUp: -1, ArrowRight: 1, ArrowDown: 1 };

/**
 * Lets the arrow keys move between the buttons of a tab strip. The focused tab is selected at
 * once.
 */
@Directive({ selector: '[tabKeys]', host: { '(keydown)': 'move($event)' } })
export class TabKeysDirective {
  private readonly strip = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  protected move(event: KeyboardEvent): void {
    const step = steps[event.key];
    if (!step) return;
    event.preventDefault();
    const tabs = [...this.strip.querySelectorAll('button')];
    const next = tabs.at((tabs.indexOf(event.target as HTMLButtonElement) + step) % tabs.length);
    next?.focus();
    next?.click();
  }
}
