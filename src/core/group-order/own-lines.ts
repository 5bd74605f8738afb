import type { Basket } from '../basket/basket';

/**
 * A line that this guest added to a group order. Names can't identify guests, because two friends
 * can have the same one.
 */
export interface OwnLine {
  /** Undefined until the platform assigns one. */
  id?: number;
  productId: number | null;
}

export function isAmong(lines: OwnLine[] | undefined, { id }: { id: number }): boolean {
  return !!lines?.some((line) => line.id === id);
}

/**
 * Finds the guest's lines in the updated basket. A line without an id, or with a changed one,
 * matches the newest new line with the same product and the guest's name. Lines that aren't found
 * are dropped.
 */
export function updateOwnLines(
  lines: OwnLine[],
  name: string | undefined,
  before: Basket,
  now: Basket,
): OwnLine[] {
  const isInBasket = ({ id }: OwnLine) => now.products.some((line) => line.id === id);
  if (lines.every(isInBasket)) return lines;
  const named = now.products.filter(({ recipient }) => !!name && recipient === name);
  const newLines = named.filter((line) => !isAmong(before.products, line)).reverse();
  return lines.flatMap((line) => {
    if (isInBasket(line)) return line;
    const index = newLines.findIndex(({ productId }) => productId === line.productId);
    // Each new line is used once, because a retry can have added a line twice.
    return index < 0 ? [] : newLines.splice(index, 1).map(({ id }) => ({ ...line, id }));
  });
}
