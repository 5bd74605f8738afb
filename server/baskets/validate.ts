import { PlatformError } from '../platform/platform-error.ts';
import { billOf } from './calculate-basket.ts';
import { findLineProblem, findHandoffProblem } from './lines.ts';
import type { Shop } from './shop.ts';
import type { StoredBasket } from './stored-basket.ts';
import { isDelivery, findAsapProblem, findTimeProblem } from './times.ts';

/** Throws the first reason why the basket can't be ordered. */
export function validate(shop: Shop, basket: StoredBasket): void {
  const restaurant = shop.restaurants.find(basket.restaurantId);
  const rejectWith = (message: string | undefined, num?: number) => {
    if (message) throw new PlatformError(400, message, num === undefined ? {} : { num });
  };

  if (basket.lines.length === 0) rejectWith('Your bag is empty.');
  shop.restaurants.checkTakesOrders(restaurant);
  rejectWith(findBasketTimeProblem(shop, basket));
  for (const line of basket.lines) rejectWith(findLineProblem(shop, basket, line));

  if (isDelivery(basket.mode)) {
    if (!basket.address) rejectWith('Please choose a delivery address.');
    const minimum = restaurant.minimumdeliveryorder;
    if (billOf(shop, basket).subtotal < minimum) {
      rejectWith(`The minimum for a delivery is $${minimum.toFixed(2)}.`);
    }
  }
  for (const line of basket.lines) rejectWith(findHandoffProblem(shop, basket, line));

  const items = basket.lines.reduce((total, { quantity }) => total + quantity, 0);
  const most = restaurant.house.maximumItemsAsap;
  if (basket.timeMode === 'asap' && items > most) {
    rejectWith(`More than ${most} items take us a little longer. Please choose a later time.`, 210);
  }
}

/**
 * Doesn't check the time for manual fire, because the guest tells the kitchen later when to start.
 */
function findBasketTimeProblem(shop: Shop, basket: StoredBasket): string | undefined {
  if (basket.wantedTime !== undefined) return findTimeProblem(shop, basket, basket.wantedTime);
  return basket.timeMode === 'asap' ? findAsapProblem(shop, basket) : undefined;
}
