import type { Basket } from './basket';
import type { BasketProduct } from './basket-product';

/** Returns the lines with food and drinks, without utensils. */
export function foodLines(basket: { products: BasketProduct[] } | undefined): BasketProduct[] {
  return basket?.products.filter((line) => !isServiceWare(line)) ?? [];
}

/**
 * Returns the lines whose product was removed from the menu or is sold out. Lines without a product
 * id and restaurants without a loaded menu count as available.
 */
export function soldOutLines({ products, restaurant }: Basket): BasketProduct[] {
  const menu = restaurant?.menu;
  if (!menu?.categories.length) return [];
  return products.filter(({ productId }) => {
    if (!productId) return false;
    const product = menu.getProductById(Number(productId));
    return !product || product.availability?.isdisabled;
  });
}

/** Whether a line is utensils or similar, which lists of food leave out. */
export function isServiceWare({ name, categoryProduct }: BasketProduct): boolean {
  return !!categoryProduct?.category?.hiddenCategory() || /utensils|cutlery/i.test(name);
}
