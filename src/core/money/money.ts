/** Rounds to so many places; halves go up, for negative values too. */
export function toFixedNumber(value: number, digits: number, base = 10): number {
  const factor = (base || 10) ** digits;
  return Math.round(value * factor) / factor;
}

/** Rounds an amount in dollars to cents. */
export function toUSD(value: number): number {
  // Adding zero turns a negative zero into a plain one.
  return toFixedNumber(value, 2) + 0;
}

const usDollars = { style: 'currency', currency: 'USD' } as const;
// A slow phone takes 50 ms to make a format, and the first page may need none.
let price: Intl.NumberFormat | undefined;
let change: Intl.NumberFormat | undefined;

/** "$9.50" */
export function formatUSD(value: number): string {
  price ??= new Intl.NumberFormat('en-US', usDollars);
  return price.format(value);
}

/** "+$1.50" or "-$0.50": what something adds to a price. */
export function formatPriceChange(value: number): string {
  change ??= new Intl.NumberFormat('en-US', { ...usDollars, signDisplay: 'exceptZero' });
  return change.format(value);
}
