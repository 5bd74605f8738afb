/** Rounds dollars half up to cents. */
export function toCents(dollars: number): number {
  // In binary, 1.005 is slightly less than 1.005. `toPrecision` removes that error before rounding.
  return Math.round(Number((dollars * 100).toPrecision(12))) / 100;
}

export function sum(amounts: number[]): number {
  return toCents(amounts.reduce((total, amount) => total + amount, 0));
}
