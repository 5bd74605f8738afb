/** Dollars, rounded half up to cents. */
export function toCents(dollars: number): number {
  // 1.005 is a little less than itself in binary; without the last bits it rounds as on paper.
  return Math.round(Number((dollars * 100).toPrecision(12))) / 100;
}

export function sum(amounts: number[]): number {
  return toCents(amounts.reduce((total, amount) => total + amount, 0));
}
