import { signal } from '@angular/core';
import { clock } from './clock';

const passed = signal(0);

/** Returns the current time. Signals that call this update as time passes. */
export function presentTime(): number {
  passed();
  return clock.now();
}

/** Recomputes all signals that use `presentTime()`. */
export function refreshTimeSignals(): void {
  passed.update((times) => times + 1);
}
