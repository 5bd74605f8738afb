import { linkedSignal, Signal } from '@angular/core';

/**
 * Returns in which direction the mixin `slides` animates the next slide. The first slide isn't
 * animated.
 */
export function slideDirection<Slide>(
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
