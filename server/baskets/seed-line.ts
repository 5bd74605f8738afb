import type { Menus } from '../menu/menus.ts';
import type { LineRequest } from './stored-basket.ts';

interface SeedLineOptions {
  quantity?: number;
  options?: number[];
  recipient?: string;
}

/** Creates a line for the seed data from brand-wide numbers. */
export function seedLine(chainproductid: number, more: SeedLineOptions = {}): LineRequest {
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
export function checkSeedLine(menus: Menus, line: LineRequest): LineRequest {
  const options = line.choices.map(({ chainoptionid }) => chainoptionid);
  if (menus.hasProduct(line.chainproductid, options)) return line;
  throw new Error(`the menu has no product ${line.chainproductid} with options [${options}].`);
}
