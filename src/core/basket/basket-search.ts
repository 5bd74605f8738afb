import type { CategoryProduct } from '../menu/category-product';
import type { Basket } from './basket';
import type { BasketProduct } from './basket-product';

/** A line to add. `findProduct()` compares the fields listed here. */
export interface SentLine {
  productid: number | null;
  quantity: number;
  recipient?: string;
  choices?: { choiceid: number; quantity?: number }[] | null;
}

/**
 * Finds the basket line for a line that was just sent. Product, quantity, recipient and choices
 * must match; fields that the server added are ignored. Returns the last match, which is the
 * newest.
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

/** Whether two lines have the same product, options, recipient and note, in any quantity. */
export function isSameDish(line: BasketProduct, other: BasketProduct): boolean {
  const changeable = ({ recipient, specialinstructions, choices }: BasketProduct) =>
    JSON.stringify([
      recipient || '',
      specialinstructions || '',
      choices.map(({ choiceid, quantity }) => [choiceid, quantity]),
    ]);
  return line.equals(other) && changeable(line) === changeable(other);
}

/** Returns the options of a line as a text that doesn't depend on their order. */
export function optionsOf({ choices }: BasketProduct): string {
  return choices
    .map(({ choiceid, quantity }) => `${quantity} ${choiceid}`)
    .sort()
    .join();
}

export function findProductInstancesInBasket(
  product: CategoryProduct,
  basket: Basket,
): BasketProduct[] {
  return basket.products.filter((line) => line.productId === product.id);
}
