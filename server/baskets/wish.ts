import type { Menus } from '../menu/menus.ts';
import type { LineWish } from './stored-basket.ts';

interface WishOptions {
  quantity?: number;
  options?: number[];
  recipient?: string;
}

/** Creates a line for the seed data from brand-wide numbers. */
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

/** Returns the line if the menu has its product and options. Throws otherwise. */
export function checkWish(menus: Menus, line: LineWish): LineWish {
  const options = line.choices.map(({ chainoptionid }) => chainoptionid);
  if (menus.knows(line.chainproductid, options)) return line;
  throw new Error(`the menu has no product ${line.chainproductid} with options [${options}].`);
}
