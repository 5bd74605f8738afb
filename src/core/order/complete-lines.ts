import type { BasketProduct } from '../basket/basket-product';
import type { Restaurant } from '../restaurant/restaurant';

/**
 * Fills in what some responses leave out but the menu has. In orders, a line's `id` is the menu
 * product's id.
 */
export function completeLines(
  lines: BasketProduct[] | null,
  restaurant: Restaurant | null | undefined,
): void {
  for (const line of lines ?? []) {
    const product = restaurant?.menu?.getProductById(line.id);
    line.chainproductid ??= product?.chainproductid;
    line.images ??= product?.images;
  }
}
