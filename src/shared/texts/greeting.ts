import { computed, Signal } from '@angular/core';
import { translate } from '../../core/texts/translate';
import { presentTime } from '../../core/time/present';

/** "Good Morning", by the clock of the device: the guest may look at a restaurant far away. */
export function greeting(): Signal<string> {
  return computed(() =>
    translate(`Common.Greeting.${partOfDay(new Date(presentTime()).getHours())}`),
  );
}

function partOfDay(hour: number): 'morning' | 'afternoon' | 'evening' {
  if (hour < 12) return 'morning';
  return hour < 17 ? 'afternoon' : 'evening';
}
