import type { BasketSource } from '../baskets/baskets.ts';
import { PlatformError } from '../platform/platform-error.ts';
import type { Platform } from '../platform/platform.ts';

export class Orders {
  constructor(protected readonly platform: Platform) {}

  /** What a repeated order asks for. Refuses an unknown order with 404. */
  sourceOf(orderId: string): Pick<BasketSource, 'restaurantId' | 'lines'> {
    throw new PlatformError(404, `There is no order ${orderId}.`);
  }

  /** Sets fields by hand, for developers and tests. */
  change(orderId: string, _fields: Record<string, unknown>): unknown {
    throw new PlatformError(404, `There is no order ${orderId}.`);
  }
}
