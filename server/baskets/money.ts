import { sum, roundToCents } from '../platform/money.ts';
import type { Basket, BasketProduct } from './basket.ts';

export type Bill = Pick<Basket, 'discounts' | 'fees' | 'customerhandoffcharge' | 'tip'>;

export function subtotalOf(products: Pick<BasketProduct, 'totalcost'>[]): number {
  return sum(products.map(({ totalcost }) => totalcost));
}

/** Adds up a bill. Each amount is rounded half up to cents before it's used in the next. */
export function addUp(subtotal: number, bill: Bill, taxRate: number) {
  const discount = Math.min(sum(amountsOf(bill.discounts)), subtotal);
  const salestax = roundToCents((subtotal - discount) * taxRate);
  const total = sum([
    subtotal,
    -discount,
    salestax,
    ...amountsOf(bill.fees),
    bill.customerhandoffcharge,
    bill.tip,
  ]);
  return { ...bill, subtotal, discount, salestax, total };
}

function amountsOf(entries: { amount: number }[]): number[] {
  return entries.map(({ amount }) => amount);
}
