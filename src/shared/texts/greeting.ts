import { computed, inject, Signal } from '@angular/core';
import { translate } from '../../core/texts/translate';
import { clock } from '../../core/time/clock';
import { PageStack } from '../shell/page-stack';

/** "Good Morning", by the clock of the device: the guest may look at a restaurant far away. */
export function greeting(): Signal<string> {
  const pages = inject(PageStack);
  return computed(() => {
    // Pages live on below others, for longer than a morning.
    pages.top();
    return translate(`Common.Greeting.${partOfDay(new Date(clock.now()).getHours())}`);
  });
}

function partOfDay(hour: number): 'morning' | 'afternoon' | 'evening' {
  if (hour < 12) return 'morning';
  return hour < 17 ? 'afternoon' : 'evening';
}
