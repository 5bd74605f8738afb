/*
 * Checks which wallet a scheme's name belongs to, and which costs a wallet's sheet lists, in which
 * order. Labels and cents are joined into one string for each row, so a wrong order fails as well
 * as a wrong amount.
 */
import { walletOf } from '../../core/payment/digital-wallet';
import { aBasket } from '../../core/testing/records';
import { displayItems } from './wallet-payment';

it.each([
  { name: 'Apple Pay', wallet: 'Apple Pay' },
  { name: 'GOOGLE PAY (web)', wallet: 'Google Pay' },
  { name: 'House Account', wallet: undefined },
])('the scheme "$name" belongs to the wallet $wallet', ({ name, wallet }) => {
  expect(walletOf({ name })).toBe(wallet);
});

describe("the wallet's sheet", () => {
  // Each case overrides some of these sums. The zeros must not appear as rows, so the plain bag
  // shows only its subtotal and tax.
  const sums = { subtotal: 10.1, salestax: 0.81, tip: 0, customerhandoffcharge: 0, discount: 0 };

  it.each([
    { bag: 'a plain one', own: {}, rows: ['Subtotal 1010', 'Tax 81'] },
    {
      bag: 'a delivery with fees and a tip',
      own: {
        customerhandoffcharge: 3.99,
        tip: 2,
        fees: [
          { description: 'Packaging', amount: 0.5 },
          { description: 'Nothing', amount: 0 },
        ],
      },
      rows: ['Subtotal 1010', 'Tax 81', 'Delivery Fee 399', 'Packaging 50', 'Tip 200'],
    },
    {
      bag: 'one with a promo code',
      own: { coupon: { couponcode: 'SAVE5' }, discounts: [{ amount: 5 }], discount: 5 },
      rows: ['Subtotal 1010', 'Tax 81', 'Promo Discount 500'],
    },
    {
      bag: 'one with a reward',
      own: { discount: 3 },
      rows: ['Subtotal 1010', 'Tax 81', 'Discount 300'],
    },
  ])('lists the costs of $bag in cents', ({ own, rows }) => {
    const items = displayItems(aBasket({ ...sums, ...own }));

    expect(items.map(({ label, amount }) => `${label} ${amount}`)).toEqual(rows);
  });
});
