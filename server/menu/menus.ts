import type { Platform } from '../platform/platform.ts';
import type { Image } from '../restaurants/restaurant.ts';

/** What an order or a favourite needs to know of a product. */
export interface MenuProduct {
  id: number;
  chainproductid: number;
  name: string;
  cost: number;
  images: Image[];
}

/** The brand's menu as each restaurant sells it. Brand-wide numbers name products and options. */
export class Menus {
  constructor(protected readonly platform: Platform) {}

  /** Undefined when the restaurant does not sell it at present (not on its menu, or disabled). */
  product(_restaurantId: number, _chainProductId: number): MenuProduct | undefined {
    return undefined;
  }

  /** Whether the product can be had there with this option at present. */
  hasOption(_restaurantId: number, _chainProductId: number, _chainOptionId: number): boolean {
    return false;
  }
}
