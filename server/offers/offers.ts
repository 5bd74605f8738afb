import type { Discount } from '../baskets/basket.ts';
import type { StoredBasket } from '../baskets/baskets.ts';
import { PlatformError } from '../platform/platform-error.ts';
import type { Platform } from '../platform/platform.ts';
import type { User } from '../users/user.ts';

export class Offers {
  constructor(protected readonly platform: Platform) {}

  /** The coupon that a typed code stands for; refuses a code that is not good for this basket. */
  couponFor(
    _code: string,
    _basket: StoredBasket,
    _subtotal: number,
    _user: User | undefined,
  ): { couponcode: string; description: string } {
    throw new PlatformError(400, '[10] This code is not valid');
  }

  /** What the coupon and the rewards give now; empty when their conditions no longer hold. */
  discountsOf(_basket: StoredBasket, _subtotal: number): Discount[] {
    return [];
  }
}
