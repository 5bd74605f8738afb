import { roundToCents } from '../platform/money.ts';
import type { HouseRules } from '../restaurants/restaurant-table.ts';
import type { Basket, BasketProduct } from './basket.ts';

/** Returns a basket as the app reads it. The platform doesn't always send all fields. */
export function basketResponse(basket: Basket, house: HouseRules, isTaxed: boolean) {
  const { subtotal, discount, salestax, total, deliverymode, ...rest } = basket;
  // A new basket costs nothing yet, and is for pickup until the guest chooses something else.
  if (rest.products.length === 0) {
    return deliverymode === 'pickup' ? rest : { ...rest, deliverymode };
  }
  return {
    ...{ ...rest, deliverymode, subtotal, discount },
    products: house.sendsLess ? rest.products.map(shortLine) : rest.products,
    ...(isTaxed ? { salestax, total } : { total: roundToCents(total - salestax) }),
  };
}

/** Names the product by its id only, and leaves out quantities of 1. */
function shortLine({ productId, chainproductid: _, choices, ...line }: BasketProduct) {
  return {
    ...line,
    productid: productId,
    choices: choices.map(({ quantity, ...choice }) =>
      quantity === 1 ? choice : { ...choice, quantity },
    ),
  };
}
