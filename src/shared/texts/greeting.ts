import { computed, Signal } from '@angular/core';
import { translate } from '../../core/texts/translate';
import { presentTime } from '../../core/time/present';

/**
 * Returns a greeting such as "Good Morning" by the device's clock, because the selected restaurant
 * may be in another time zone.
 */
export function greeting(): Signal<string> {
  return computed(() =>
    translate(`Common.Greeting.${partOfDay(new Date(presentTime()).getHours())}`),
  );
}

function partOfDay(hour: number): 'morning' | 'afternoon' | 'evening' {
  if (hour < 12) return 'morning';
  return hour < 17 ? 'afternoon' : 'evening';
}
