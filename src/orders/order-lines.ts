import type { BasketProduct } from '../core/basket/basket-product';
import type { FavoriteOrder } from '../core/order/favorite-order';
import type { Order } from '../core/order/order';

/** What a guest has ordered, without cutlery, and with what can't be had any more. */
export function linesOf(order: Order | FavoriteOrder | null | undefined): BasketProduct[] {
  if (!order) return [];
  const unavailable = 'unavailableproducts' in order ? order.unavailableproducts : null;
  return [...(order.products ?? []), ...(unavailable ?? [])].filter(
    ({ name }) => !/utensils/i.test(name),
  );
}
