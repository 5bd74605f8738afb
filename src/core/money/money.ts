/** Rounds to the given number of digits. Halves are rounded up, also for negative values. */
export function toFixedNumber(value: number, digits: number, base = 10): number {
  const factor = (base || 10) ** digits;
  return Math.round(value * factor) / factor;
}

/** Rounds an amount in dollars to cents. */
export function toUSD(value: number): number {
  // Adding 0 turns -0 into 0.
  return toFixedNumber(value, 2) + 0;
}

// Not `Intl.NumberFormat`: creating the first one takes 90 ms on a slow phone and would delay each
// menu.

/** Returns an amount such as "$9.50". */
export function formatUSD(value: number): string {
  const amount = toUSD(value);
  const digits = Math.abs(amount).toFixed(2);
  return `${amount < 0 ? '-' : ''}$${digits.replace(/\B(?=(\d{3})+\.)/g, ',')}`;
}

/** Returns a price difference with its sign, such as "+$1.50" or "-$0.50". */
export function formatPriceChange(value: number): string {
  return toUSD(value) > 0 ? `+${formatUSD(value)}` : formatUSD(value);
}
