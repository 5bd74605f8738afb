import type { Restaurant } from '../../core/restaurant/restaurant';
import type { RootState } from '../../core/state/root-state';

type Step = string | number | null | undefined;

/** Returns the route of a restaurant's menu, or of a category or product in it. */
export function menuPage(restaurant: Step, ...below: Step[]): string[] {
  return ['/location', restaurant, 'menu', ...below].flatMap((step) => (step ? `${step}` : []));
}

/**
 * Returns the restaurant whose menu "/menu" opens: the basket's or, if it's empty, the last one
 * viewed.
 */
export function restaurantOfMenu({ appState, localAppState }: RootState): Restaurant | undefined {
  const { basket, selectedLocation } = appState;
  const hasStarted = !!localAppState.groupOrder || !basket?.isEmpty();
  return (hasStarted && basket?.restaurant) || selectedLocation;
}
