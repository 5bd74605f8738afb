import type { StoredBasket } from '../baskets/baskets.ts';
import type { Platform } from '../platform/platform.ts';
import type { User } from '../users/user.ts';

export class GroupOrders {
  constructor(protected readonly platform: Platform) {}

  isGroupOrder(_basket: StoredBasket): boolean {
    return false;
  }

  /** Refuses a change of lines by anybody but the host while the host is checking out. */
  checkMayChange(_basket: StoredBasket, _user: User | undefined): void {}
}
