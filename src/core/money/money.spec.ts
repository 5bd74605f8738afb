/*
 * Checks the rounding helpers and the dollar texts built on them, mostly with values at a rounding
 * limit.
 */
import { formatPriceChange, formatUSD, toFixedNumber, toUSD } from './money';

describe('rounding', () => {
  // Halves go up towards positive infinity, so 2.5 gives 3 but -2.5 gives -2. 1.005 * 100 is
  // slightly below 100.5 in floating point, hence 1.
  it.each([
    { value: 1.005, digits: 2, rounded: 1 },
    { value: 0.125, digits: 2, rounded: 0.13 },
    { value: -0.025, digits: 2, rounded: -0.02 },
    { value: 2.5, digits: 0, rounded: 3 },
    { value: -2.5, digits: 0, rounded: -2 },
  ])('rounds $value to $rounded with $digits digits', ({ value, digits, rounded }) => {
    expect(toFixedNumber(value, digits)).toBe(rounded);
  });

  it('amounts just below zero become 0, not -0', () => {
    // `toBe` tells 0 from -0, so this fails without the added 0 in `toUSD`.
    expect(toUSD(-0.004)).toBe(0);
    expect(toUSD((15 * 15) / 100)).toBe(2.25);
  });
});

it('amounts have a dollar sign, commas and two decimals', () => {
  expect([0, 9.5, -0.5, 1234.567, 1_000_000].map(formatUSD)).toEqual([
    '$0.00',
    '$9.50',
    '-$0.50',
    '$1,234.57',
    '$1,000,000.00',
  ]);
  expect([1.5, -0.5, 0].map(formatPriceChange)).toEqual(['+$1.50', '-$0.50', '$0.00']);
});
