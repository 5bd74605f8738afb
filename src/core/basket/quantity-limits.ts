import type { CategoryProduct } from '../menu/category-product';
import type { Basket } from './basket';
import { findProductInstancesInBasket } from './basket-search';

export interface QuantityLimits {
  least: number;
  most: number;
}

/**
 * How many of a product a line may hold, beside those in the other lines. Where the basket has no
 * room left it is the least: the platform says then why it refuses the line.
 */
export function quantityLimits(
  product: CategoryProduct,
  basket?: Basket | null,
  line?: { id: number },
): QuantityLimits {
  const { minimumquantity: least, maximumquantity, maximumbasketquantity } = product;
  const others = basket
    ? findProductInstancesInBasket(product, basket).filter(({ id }) => id !== line?.id)
    : [];
  const taken = others.reduce((total, { quantity }) => total + quantity, 0);
  const left = maximumbasketquantity ? maximumbasketquantity - taken : Infinity;
  return { least, most: Math.max(least, Math.min(maximumquantity, left)) };
}
