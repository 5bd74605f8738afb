import { findProductByProperty } from '../menu/menu-search';
import { soldOut, Unavailability, unavailabilityOf } from '../menu/unavailability';
import type { Basket } from './basket';
import type { BasketProduct } from './basket-product';

/**
 * Returns the lines that can't be ordered. To check another restaurant, time or handoff mode, pass a
 * copy of the basket with it.
 */
export function unavailableLines(basket: Basket): BasketProduct[] {
  return basket.products.filter((line) => unavailabilityOfLine(line, basket));
}

/** Lines without a product id and restaurants without a loaded menu count as available. */
export function unavailabilityOfLine(
  { productId, chainproductid }: BasketProduct,
  basket: Basket,
): Unavailability | undefined {
  const menu = basket.restaurant?.menu;
  if (!menu?.categories.length || !productId) return undefined;
  const product =
    menu.getProductById(Number(productId)) ??
    (chainproductid && findProductByProperty('chainproductid', chainproductid, menu));
  return product ? unavailabilityOf(product, basket) : soldOut();
}
