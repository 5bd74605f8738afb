import type { Basket } from '../../core/basket/basket';
import { BasketProduct } from '../../core/basket/basket-product';
import { unavailableLines } from '../../core/basket/unavailable-lines';
import type { CategoryProduct } from '../../core/menu/category-product';
import { hasEntry } from '../../core/menu/metadata-entry';
import { OloOrderingService } from '../ordering/olo-ordering.service';

/**
 * Removes products of hidden categories, which guests can't see, unless they're companions of
 * another product in the basket.
 */
export function removeHiddenLines(
  basket: Basket,
  oloOrderingService: OloOrderingService,
): Promise<Basket> {
  const needed = basket.products.flatMap(companionsOf);
  return removeLines(
    basket,
    ({ categoryProduct }) =>
      !!categoryProduct?.category?.hiddenCategory() &&
      !needed.includes(categoryProduct.chainproductid),
    oloOrderingService,
  );
}

/**
 * Removes products that aren't available. To check another time or handoff mode, pass a copy of the
 * basket with it as `planned`.
 */
export function removeUnservedLines(
  basket: Basket,
  oloOrderingService: OloOrderingService,
  planned = basket,
): Promise<Basket> {
  const unserved = unavailableLines(planned);
  return removeLines(basket, (line) => unserved.includes(line), oloOrderingService);
}

/** Removes the hidden companions of a deleted line, unless another product needs them. */
export function removeCompanionsOf(
  line: BasketProduct,
  basket: Basket,
  oloOrderingService: OloOrderingService,
): Promise<Basket> {
  // If the product is no longer on the menu, its companions are unknown, so check all hidden lines.
  const companionIds = line.categoryProduct && companionsOf(line);
  return removeUnneededCompanions(basket, oloOrderingService, companionIds);
}

/** Removes hidden companions that no product in the basket needs. `ids` limits them to some. */
export function removeUnneededCompanions(
  basket: Basket,
  oloOrderingService: OloOrderingService,
  ids?: number[] | null,
): Promise<Basket> {
  const needed = basket.products.flatMap(companionsOf);
  return removeLines(
    basket,
    ({ categoryProduct }) =>
      !!categoryProduct?.category?.hiddenCategory() &&
      !isChosenByGuests(categoryProduct) &&
      (!ids || ids.includes(categoryProduct.chainproductid)) &&
      !needed.includes(categoryProduct.chainproductid),
    oloOrderingService,
  );
}

/** Returns whether guests add this hidden product themselves. They only do so with utensils. */
function isChosenByGuests({ category }: CategoryProduct): boolean {
  return hasEntry(category?.metadata, 'category-type', 'single-use');
}

function companionsOf({ categoryProduct }: BasketProduct): number[] {
  return categoryProduct?.productAddRules?.map(({ chainproductid }) => chainproductid) ?? [];
}

/** Removes lines from the basket. A line that the server won't remove stays. */
async function removeLines(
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
