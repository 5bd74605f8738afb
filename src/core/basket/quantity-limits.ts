import type { CategoryProduct } from '../menu/category-product';
import type { Basket } from './basket';
import { findProductInstancesInBasket } from './basket-search';

export interface QuantityLimits {
  least: number;
  most: number;
}

/**
 * Returns the allowed quantity of a line, considering other lines with the same product. If the
 * basket has no room left, `most` equals `least`, so the platform can explain why it rejects the
 * line.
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
  const otherQuantity = others.reduce((total, { quantity }) => total + quantity, 0);
  const left = maximumbasketquantity ? maximumbasketquantity - otherQuantity : Infinity;
  return { least, most: Math.max(least, Math.min(maximumquantity, left)) };
}
