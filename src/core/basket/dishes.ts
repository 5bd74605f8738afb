import type { Basket } from './basket';
import type { BasketProduct } from './basket-product';

/** What the guest eats and drinks of a bag. */
export function dishesIn(basket: { products: BasketProduct[] } | undefined): BasketProduct[] {
  return basket?.products.filter((line) => !isServiceWare(line)) ?? [];
}

/** What has left the menu since it was put into the bag. Without a menu or its id there nobody knows. */
export function soldOutIn({ products, restaurant }: Basket): BasketProduct[] {
  const menu = restaurant?.menu;
  if (!menu?.categories.length) return [];
  return products.filter(({ productId }) => {
    if (!productId) return false;
    const product = menu.getProductById(Number(productId));
    return !product || product.availability?.isdisabled;
  });
}

/** Utensils and the like stand in no list of what the guest eats. */
export function isServiceWare({ name, categoryProduct }: BasketProduct): boolean {
  return !!categoryProduct?.category?.hiddenCategory() || /utensils|cutlery/i.test(name);
}
