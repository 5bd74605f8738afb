import type { Basket } from './basket';

/** Returns the restaurant and the quantities of its products as one text, for comparing baskets. */
export function orderVolumeOf(basket: Basket | undefined): string | undefined {
  if (!basket) return undefined;
  const amounts = basket.products.map(({ productid, quantity }) => `${quantity} × ${productid}`);
  return [basket.vendorid, ...amounts.sort()].join();
}
