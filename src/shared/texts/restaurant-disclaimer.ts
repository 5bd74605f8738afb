import { computed, inject, resource, Signal } from '@angular/core';
import { OloOrderingService } from '../../api/ordering/olo-ordering.service';

/**
 * What a restaurant has to say about its food. Where that can't be read, the screen does without it.
 * Call it where services can be injected.
 */
export function restaurantDisclaimer(
  name: 'Allergen' | 'Calories',
  restaurantId: () => number | undefined,
): Signal<string | null | undefined> {
  const oloOrderingService = inject(OloOrderingService);
  const answer = resource({
    params: restaurantId,
    loader: ({ params: id }) => oloOrderingService.disclaimers(id),
  });
  return computed(() => {
    const disclaimers = answer.hasValue() ? answer.value().disclaimers : [];
    return disclaimers.find((disclaimer) => disclaimer.name === name)?.disclaimer;
  });
}
