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
  const arrived = now.products.filter(
    (line) => line.recipient === name && !isAmong(before.products, line),
  );
  return lines.flatMap((line) => {
    if (isThere(line)) return line;
    const found = arrived.filter(({ productId }) => productId === line.productId).at(-1);
    return found ? { ...line, id: found.id } : [];
  });
}
