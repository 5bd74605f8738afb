import type { Basket } from './basket';

/** Returns the restaurant and the quantities of all lines as one text, for comparing baskets. */
export function orderVolumeOf(basket: Basket | undefined): string | undefined {
  if (!basket) return undefined;
  const quantities = basket.products.map(({ quantity }) => quantity);
  return [basket.vendorid, ...quantities.sort()].join();
}
