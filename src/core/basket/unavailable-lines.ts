import { findProductByProperty } from '../menu/menu-search';
import { soldOut, Unavailability, unavailabilityOf } from '../menu/unavailability';
import type { Basket } from './basket';
import type { BasketProduct } from './basket-product';

/**
 * Returns the basket's lines that can't be ordered. `order` can be a copy of the basket with another
 * restaurant, time or handoff mode.
 */
export function unavailableLines(basket: Basket, order = basket): BasketProduct[] {
  return basket.products.filter((line) => unavailabilityOfLine(line, order));
}

/** Lines without a product id and restaurants without a loaded menu count as available. */
export function unavailabilityOfLine(
  { productId, chainproductid }: BasketProduct,
  order: Basket,
): Unavailability | undefined {
  const menu = order.restaurant?.menu;
  if (!menu?.categories.length || !productId) return undefined;
  const product =
    menu.getProductById(Number(productId)) ??
    (chainproductid && findProductByProperty('chainproductid', chainproductid, menu));
  return product ? unavailabilityOf(product, order) : soldOut();
}
