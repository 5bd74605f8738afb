import { signal } from '@angular/core';
import { clock } from './clock';

const passed = signal(0);

/** The clock's time for what stays on the screen: whatever a signal makes of it follows the clock. */
export function presentTime(): number {
  passed();
  return clock.now();
}

/** Has all that screens say of now and of today worked out anew. */
export function refreshTimeSignals(): void {
  passed.update((times) => times + 1);
}
