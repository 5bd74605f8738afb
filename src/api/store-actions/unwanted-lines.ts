import { Basket } from '../../core/basket/basket';
import { BasketProduct } from '../../core/basket/basket-product';
import { OloOrderingService } from '../ordering/olo-ordering.service';

/**
 * The basket without what stands in hidden categories: guests don't see it, so it doesn't come along
 * unasked, but for what a dish brings with it.
 */
export function withoutHiddenLines(
  basket: Basket,
  oloOrderingService: OloOrderingService,
): Promise<Basket> {
  const needed = basket.products.flatMap(companionsOf);
  return withoutLines(
    basket,
    ({ categoryProduct }) =>
      !!categoryProduct?.category?.hiddenCategory() &&
      !needed.includes(categoryProduct.chainproductid),
    oloOrderingService,
  );
}

/** The basket without what the restaurant does not serve at its time. */
export function withoutUnservedLines(
  basket: Basket,
  oloOrderingService: OloOrderingService,
): Promise<Basket> {
  return withoutLines(
    basket,
    ({ categoryProduct }) => !!categoryProduct && !categoryProduct.isAvailable(basket),
    oloOrderingService,
  );
}

/** The basket without what a dish has brought along unseen, once no other dish asks for it. */
export function withoutCompanionsOf(
  dish: BasketProduct,
  basket: Basket,
  oloOrderingService: OloOrderingService,
): Promise<Basket> {
  const brought = companionsOf(dish);
  const needed = basket.products.flatMap(companionsOf);
  return withoutLines(
    basket,
    ({ categoryProduct }) =>
      !!categoryProduct?.category?.hiddenCategory() &&
      brought.includes(categoryProduct.chainproductid) &&
      !needed.includes(categoryProduct.chainproductid),
    oloOrderingService,
  );
}

function companionsOf({ categoryProduct }: BasketProduct): number[] {
  return categoryProduct?.productAddRules?.map(({ chainproductid }) => chainproductid) ?? [];
}

/** What the server won't take out stays. */
async function withoutLines(
  basket: Basket,
  isUnwanted: (line: BasketProduct) => boolean,
  oloOrderingService: OloOrderingService,
): Promise<Basket> {
  let rest = basket;
  for (const line of basket.products.filter(isUnwanted)) {
    rest = await oloOrderingService.deleteFromBasket(basket, line).catch(() => rest);
  }
  return rest;
}
