import type { BasketProduct } from './basket-product';

/** What the guest eats and drinks of a bag. */
export function dishesIn(basket: { products: BasketProduct[] } | undefined): BasketProduct[] {
  return basket?.products.filter((line) => !isServiceWare(line)) ?? [];
}

/** Utensils and the like stand in no list of what the guest eats. */
export function isServiceWare({ name, categoryProduct }: BasketProduct): boolean {
  return !!categoryProduct?.category?.hiddenCategory() || /utensils|cutlery/i.test(name);
}
