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

const usDollars = new Intl.NumberFormat('en-US', { style: 'currency', currency: 'USD' });

/** "$9.50" */
export function formatUSD(value: number): string {
  return usDollars.format(value);
}

const change = new Intl.NumberFormat('en-US', {
  style: 'currency',
  currency: 'USD',
  signDisplay: 'exceptZero',
});

/** "+$1.50" or "-$0.50": what something adds to a price. */
export function formatPriceChange(value: number): string {
  return change.format(value);
}
