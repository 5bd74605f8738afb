import type { Basket } from '../basket/basket';

/** A line that this guest has put into a group order. Two friends can have the same name. */
export interface OwnLine {
  /** None until the platform has told it. */
  id?: number;
  productId: number | null;
}

export function isAmong(lines: OwnLine[] | undefined, { id }: { id: number }): boolean {
  return !!lines?.some((line) => line.id === id);
}

/**
 * The same lines in the basket as it is now. Where one has got its id, or another one, it is the newest of
 * its dish that has come under the guest's name. What is not there is no longer theirs.
 */
export function followOwnLines(
  lines: OwnLine[],
  name: string | undefined,
  before: Basket,
  now: Basket,
): OwnLine[] {
  const isThere = ({ id }: OwnLine) => now.products.some((line) => line.id === id);
  if (lines.every(isThere)) return lines;
  const named = now.products.filter(({ recipient }) => !!name && recipient === name);
  const arrived = named.filter((line) => !isAmong(before.products, line)).reverse();
  return lines.flatMap((line) => {
    if (isThere(line)) return line;
    const index = arrived.findIndex(({ productId }) => productId === line.productId);
    // What was sent again because no answer came can be there twice.
    return index < 0 ? [] : arrived.splice(index, 1).map(({ id }) => ({ ...line, id }));
  });
}
