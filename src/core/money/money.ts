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

// `Intl` would say the same, but a slow phone takes 90 ms to make its first format, and each menu waits
// for it.

/** "$9.50" */
export function formatUSD(value: number): string {
  const amount = toUSD(value);
  const digits = Math.abs(amount).toFixed(2);
  return `${amount < 0 ? '-' : ''}$${digits.replace(/\B(?=(\d{3})+\.)/g, ',')}`;
}

/** "+$1.50" or "-$0.50": what something adds to a price. */
export function formatPriceChange(value: number): string {
  return toUSD(value) > 0 ? `+${formatUSD(value)}` : formatUSD(value);
}
