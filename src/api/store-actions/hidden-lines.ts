import { Basket } from '../../core/basket/basket';
import { OloOrderingService } from '../ordering/olo-ordering.service';

/**
 * The basket without what stands in hidden categories: guests don't see it, so it doesn't come along
 * unasked. What the server won't take out stays.
 */
export async function withoutHiddenLines(
  basket: Basket,
  oloOrderingService: OloOrderingService,
): Promise<Basket> {
  let rest = basket;
  for (const line of basket.products) {
    if (!line.categoryProduct?.category?.hiddenCategory()) continue;
    rest = await oloOrderingService.deleteFromBasket(basket, line).catch(() => rest);
  }
  return rest;
}
