import type { BasketSource } from '../baskets/baskets.ts';
import { PlatformError } from '../platform/platform-error.ts';
import type { Platform } from '../platform/platform.ts';
import type { User } from '../users/user.ts';

export class Saved {
  constructor(protected readonly platform: Platform) {}

  /** What a favourite asks for. Refuses one that the user does not have with 404. */
  sourceOf(favouriteId: number, _owner: User): Pick<BasketSource, 'restaurantId' | 'lines'> {
    throw new PlatformError(404, `There is no favourite ${favouriteId}.`);
  }
}
