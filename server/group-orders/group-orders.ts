import { randomUUID } from 'node:crypto';
import type { Baskets } from '../baskets/baskets.ts';
import type { Shop } from '../baskets/shop.ts';
import type { StoredBasket } from '../baskets/stored-basket.ts';
import { checkSeedLine, seedLine } from '../baskets/seed-line.ts';
import type { Orders } from '../orders/orders.ts';
import { HOUR, type LocalTime } from '../platform/local-time.ts';
import { PlatformError } from '../platform/platform-error.ts';
import type { User } from '../users/user.ts';
import type { Users } from '../users/users.ts';
import type { GroupOrder } from './group-order.ts';

/** Group orders. Their lines are stored in the host's basket. */
export class GroupOrders {
  private readonly all = new Map<string, GroupOrder>();

  constructor(
    private readonly platform: Shop & { baskets: Baskets; orders: Orders; users: Users },
  ) {
    this.seed();
  }

  find(id: string): GroupOrder {
    const groupOrder = this.all.get(id);
    if (!groupOrder) throw new PlatformError(404, 'We could not find this group order.');
    return groupOrder;
  }

  /** Creates a group order, or returns the one that the basket already has. */
  create(basket: StoredBasket, host: User, deadline: LocalTime, id = `go-${randomUUID()}`) {
    if (basket.groupOrder) return basket.groupOrder;
    const restaurant = this.platform.restaurants.find(basket.restaurantId);
    if (!restaurant.supportsgrouporders) {
      throw new PlatformError(400, `${restaurant.name} takes no group orders.`);
    }
    this.platform.baskets.checkOwner(basket, host);
    this.platform.baskets.assignOwner(basket.id, host);
    const groupOrder = { id, host, basketId: basket.id, deadline, locked: false };
    basket.groupOrder = groupOrder;
    this.all.set(id, groupOrder);
    return groupOrder;
  }

  /** Creates an open group order and one that has been ordered. */
  private seed(): void {
    const { baskets, menus, orders, restaurants, users } = this.platform;
    const dana = users.get('us-0001');
    if (!dana) return;
    const deadline = restaurants.now(restaurants.find(7001)) + 12 * HOUR;
    const open = baskets.create(7001, dana);
    const lines = [
      seedLine(1202, { recipient: 'Dana' }),
      seedLine(1404, { recipient: 'Sam', options: [50911] }),
    ];
    for (const line of lines) baskets.addLine(open, checkSeedLine(menus, line));
    this.create(open, dana, deadline, 'go-open');

    const done = baskets.peek(orders.find('or-dana-utensils').basket.id);
    if (done) this.create(done, dana, deadline, 'go-done');
  }
}
