import type { LineWish } from './baskets.ts';

interface WishOptions {
  quantity?: number;
  options?: number[];
  recipient?: string;
}

/** A line of the seed data, by brand-wide numbers. */
export function wish(chainproductid: number, more: WishOptions = {}): LineWish {
  const { quantity = 1, options = [], recipient = '' } = more;
  return {
    chainproductid,
    quantity,
    recipient,
    specialinstructions: null,
    choices: options.map((chainoptionid) => ({ chainoptionid, quantity: 1 })),
  };
}
