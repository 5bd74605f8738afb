import type { BasketProduct } from '../core/basket/basket-product';

/** Utensils and the like stand in no list of what the guest eats. */
export function isServiceWare({ name, categoryProduct }: BasketProduct): boolean {
  return !!categoryProduct?.category?.hiddenCategory() || /utensils|cutlery/i.test(name);
}
