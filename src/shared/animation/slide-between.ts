import { linkedSignal, Signal } from '@angular/core';

/** Which way the mixin `slides` moves when another slide is shown; the first one is there at once. */
export function slideBetween<Slide>(
  shown: Signal<Slide>,
  order: readonly Slide[],
): Signal<'' | 'forth' | 'back'> {
  return linkedSignal<Slide, '' | 'forth' | 'back'>({
    source: shown,
    computation: (slide, previous) => {
      if (!previous) return '';
      return order.indexOf(slide) < order.indexOf(previous.source) ? 'back' : 'forth';
    },
  });
}
