import { computed, inject, resource, Signal } from '@angular/core';
import { OloOrderingService } from '../../api/ordering/olo-ordering.service';

/**
 * Returns what a restaurant has to state about its food, or undefined if that can't be loaded. Call
 * this in an injection context.
 */
export function restaurantDisclaimer(
  name: 'Allergen' | 'Calories',
  restaurantId: () => number | undefined,
): Signal<string | null | undefined> {
  const oloOrderingService = inject(OloOrderingService);
  const response = resource({
    params: restaurantId,
    loader: ({ params: id }) => oloOrderingService.disclaimers(id),
  });
  return computed(() => {
    const disclaimers = response.hasValue() ? response.value().disclaimers : [];
    return disclaimers.find((disclaimer) => disclaimer.name === name)?.disclaimer;
  });
}
