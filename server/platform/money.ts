/** Rounds dollars half up to cents. */
export function roundToCents(dollars: number): number {
  // `1.005 * 100` gives 100.49999999999999. `toPrecision` removes such errors before rounding.
  return Math.round(Number((dollars * 100).toPrecision(12))) / 100;
}

export function sum(amounts: number[]): number {
  return roundToCents(amounts.reduce((total, amount) => total + amount, 0));
}
