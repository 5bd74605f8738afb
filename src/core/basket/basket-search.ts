import type { CategoryProduct } from '../menu/category-product';
import type { Basket } from './basket';
import type { BasketProduct } from './basket-product';

/** What is compared of a line that was sent to the basket. */
export interface SentLine {
  productid: number | null;
  quantity: number;
  recipient?: string;
  choices?: { choiceid: number; quantity?: number }[] | null;
}

/**
 * The basket's line for one just sent: same product, quantity and person, and the same choices in the
 * same places, whatever the server added. Of several the last, which is the newest.
 */
export function findProduct(sent: SentLine, lines: BasketProduct[]): BasketProduct | null {
  const matches = lines.filter(
    (line) =>
      line.productId === sent.productid &&
      line.quantity === sent.quantity &&
      (line.recipient || '') === (sent.recipient || '') &&
      (sent.choices ?? []).every((choice, index) => isSameChoice(choice, line.choices[index])),
  );
  return matches.at(-1) ?? null;
}

function isSameChoice(sent: object, choice: object | undefined): boolean {
  const fields = Object.entries(sent);
  return !!choice && fields.every(([field, value]) => Reflect.get(choice, field) === value);
}

export function findProductInstancesInBasket(
  product: CategoryProduct,
  basket: Basket,
): BasketProduct[] {
  return basket.products.filter((line) => line.productId === product.id);
}
