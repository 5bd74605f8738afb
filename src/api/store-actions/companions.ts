// Companions are products that the menu adds automatically to another one, such as syrup to
// pancakes.
import type { Basket } from '../../core/basket/basket';
import { BasketChoice, BasketProduct } from '../../core/basket/basket-product';
import type { BasketProductRequest } from '../../core/basket/basket-product-request';
import { findProductInstancesInBasket } from '../../core/basket/basket-search';
import type { CategoryProduct } from '../../core/menu/category-product';
import { findOptionByProperty, findProductByProperty } from '../../core/menu/menu-search';
import type { OloOrderingService } from '../ordering/olo-ordering.service';

/** Adds the missing companions of all products in the basket. Skips those that are unavailable. */
export async function addCompanions(
  basket: Basket,
  oloOrderingService: OloOrderingService,
): Promise<Basket> {
  let completeBasket = basket;
  for (const { categoryProduct } of basket.products) {
    if (!categoryProduct?.productAddRules) continue;
    const missing = await missingCompanions(
      categoryProduct,
      completeBasket,
      oloOrderingService,
    ).catch(() => []);
    if (missing.length) {
      completeBasket = await oloOrderingService
        .addToBasket(completeBasket, missing)
        .catch(() => completeBasket);
    }
  }
  return completeBasket;
}

/** Returns the companions of a product that aren't in the basket yet. */
export async function missingCompanions(
  product: CategoryProduct,
  basket: Basket,
  oloOrderingService: OloOrderingService,
): Promise<BasketProduct[]> {
  const lines = (product.productAddRules ?? []).map((rule) => missingCompanion(rule));
  return (await Promise.all(lines)).filter((line) => line !== undefined);

  /** Returns the missing quantity of one companion, with the options that the rule names. */
  async function missingCompanion({
    chainproductid,
    quantity,
    choices,
  }: BasketProductRequest): Promise<BasketProduct | undefined> {
    const companion = findProductByProperty(
      'chainproductid',
      chainproductid,
      product.category?.menu,
    );
    if (!companion) return undefined;

    const options = choices.length
      ? await oloOrderingService.modifier(basket.vendorid, companion)
      : [];
    const wanted = choices.flatMap(({ chainchoiceid, quantity }) => {
      const option = findOptionByProperty('chainoptionid', chainchoiceid, options);
      return option ? [new BasketChoice({ choiceid: option.id, quantity })] : [];
    });
    const missing = findProductInstancesInBasket(companion, basket)
      .filter((line) =>
        wanted.every(({ choiceid }) => line.choices.some(({ optionid }) => optionid === choiceid)),
      )
      .reduce((rest, line) => rest - line.quantity, quantity);
    return missing > 0
      ? new BasketProduct({ productid: companion.id, quantity: missing, choices: wanted })
      : undefined;
  }
}
