import type { Restaurant } from '../../core/restaurant/restaurant';
import type { RootState } from '../../core/state/root-state';

type Step = string | number | null | undefined;

/** The menu of a restaurant, or its page of a category or a dish, as the router takes it. */
export function menuPage(restaurant: Step, ...below: Step[]): string[] {
  return ['/location', restaurant, 'menu', ...below].flatMap((step) => (step ? `${step}` : []));
}

/** Whose menu "the menu" is: that of the bag, and as long as nothing is in it, of the one read last. */
export function restaurantOfMenu({ appState, localAppState }: RootState): Restaurant | undefined {
  const { basket, selectedLocation } = appState;
  const isBegun = !!localAppState.groupOrder || !basket?.isEmpty();
  return (isBegun && basket?.restaurant) || selectedLocation;
}
