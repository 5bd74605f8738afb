import { PlatformError } from '../platform/platform-error.ts';
import type { HandoffMode } from '../restaurants/restaurant.ts';
import type { StoredRestaurant } from '../restaurants/restaurants.ts';
import type { Address } from './basket.ts';
import type { Shop } from './shop.ts';
import type { StoredBasket } from './stored-basket.ts';
import { isDelivery } from './times.ts';

/**
 * Returns the restaurant's mode for the wanted handoff. "delivery" and "dispatch" both mean
 * delivery, and a restaurant supports only one of them.
 */
export function findHandoff(
  { house }: StoredRestaurant,
  wanted: HandoffMode,
): HandoffMode | undefined {
  if (house.handoff.includes(wanted) || !isDelivery(wanted)) {
    return house.handoff.find((mode) => mode === wanted);
  }
  return house.handoff.find(isDelivery);
}

/** Like `findHandoff`, but throws if the restaurant doesn't offer the handoff. */
export function requireHandoff(restaurant: StoredRestaurant, wanted: HandoffMode): HandoffMode {
  const mode = findHandoff(restaurant, wanted);
  if (mode) return mode;
  throw new PlatformError(400, `${restaurant.name} does not offer this way to get your food.`);
}

export function setHandoff(shop: Shop, basket: StoredBasket, wanted: HandoffMode): void {
  basket.mode = requireHandoff(shop.restaurants.find(basket.restaurantId), wanted);
  if (!isDelivery(basket.mode)) basket.address = undefined;
}

export function setAddress(shop: Shop, basket: StoredBasket, address: Address): void {
  const restaurant = shop.restaurants.find(basket.restaurantId);
  if (!deliversTo(restaurant, address)) {
    throw new PlatformError(400, "We can't deliver to that address from here.");
  }
  setHandoff(shop, basket, 'dispatch');
  basket.address = address;
}

export function deliversTo({ house }: StoredRestaurant, { zipcode }: Address): boolean {
  return house.handoff.some(isDelivery) && house.deliveryZips.includes(zipcode.trim().slice(0, 5));
}
