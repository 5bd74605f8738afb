import type { BasketProduct } from './basket-product';

/** Returns the lines with food and drinks, without utensils. */
export function foodLines(basket: { products: BasketProduct[] } | undefined): BasketProduct[] {
  return basket?.products.filter((line) => !isServiceWare(line)) ?? [];
}

/** Whether a line is utensils or similar, which lists of food leave out. */
export function isServiceWare({ name, categoryProduct }: BasketProduct): boolean {
  return !!categoryProduct?.category?.hiddenCategory() || /utensils|cutlery/i.test(name);
}
