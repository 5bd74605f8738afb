import { Basket } from '../../core/basket/basket';
import { BasketProduct } from '../../core/basket/basket-product';
import type { CategoryProduct } from '../../core/menu/category-product';
import { hasEntry } from '../../core/menu/metadata-entry';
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
  // What has left the menu tells no more what it has brought.
  const brought = dish.categoryProduct && companionsOf(dish);
  const needed = basket.products.flatMap(companionsOf);
  return withoutLines(
    basket,
    ({ categoryProduct }) =>
      !!categoryProduct?.category?.hiddenCategory() &&
      !isAskedFor(categoryProduct) &&
      (!brought || brought.includes(categoryProduct.chainproductid)) &&
      !needed.includes(categoryProduct.chainproductid),
    oloOrderingService,
  );
}

/** Of what is hidden, guests ask for utensils only. */
function isAskedFor({ category }: CategoryProduct): boolean {
  return hasEntry(category?.metadata, 'category-type', 'single-use');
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
