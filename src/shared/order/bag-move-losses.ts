import type { OloOrderingService } from '../../api/ordering/olo-ordering.service';
import type { Basket } from '../../core/basket/basket';
import { discountNames } from '../../core/basket/basket-losses';
import type { BasketProduct } from '../../core/basket/basket-product';
import { unavailableLines } from '../../core/basket/unavailable-lines';
import { findOptionByProperty, findProductByProperty } from '../../core/menu/menu-search';
import type { Restaurant } from '../../core/restaurant/restaurant';

/** What a bag can lose at another restaurant. */
export interface BagMoveLosses {
  /** Products that aren't available there. */
  invalids: BasketProduct[];
  /** Options and notes of the other products, such as "Bacon: No nuts", and discounts. */
  others: string[];
}

/**
 * Compares a bag with the menu of another restaurant. Includes all discounts, because only the
 * platform knows which ones apply there.
 *
 * @param order the bag as it would be there
 */
export async function findMoveLosses(
  order: Basket,
  restaurant: Restaurant,
  oloOrderingService: OloOrderingService,
): Promise<BagMoveLosses> {
  const invalids = unavailableLines(order);
  const details = order.products
    .filter((line) => !invalids.includes(line))
    .map((line) => findLostDetails(line, restaurant, oloOrderingService));
  return { invalids, others: [...(await Promise.all(details)).flat(), ...discountNames(order)] };
}

async function findLostDetails(
  { name, chainproductid, choices, specialinstructions: note }: BasketProduct,
  restaurant: Restaurant,
  oloOrderingService: OloOrderingService,
): Promise<string[]> {
  const product = findProductByProperty('chainproductid', chainproductid, restaurant.menu);
  const options =
    product && choices.length ? await oloOrderingService.modifier(restaurant, product) : [];
  const lost = choices
    .filter(({ chainchoiceid }) => !findOptionByProperty('chainoptionid', chainchoiceid, options))
    .map((choice) => choice.name);
  if (note && !restaurant.supportsspecialinstructions) lost.push(note);
  return lost.map((detail) => `${name}: ${detail}`);
}
