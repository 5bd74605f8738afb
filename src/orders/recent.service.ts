import { inject, Injectable } from '@angular/core';
import { ENVIRONMENT } from '../core/config/environment';
import type { Order } from '../core/order/order';
import { dayjs } from '../core/time/dayjs';

/** Chooses which recent orders to show as cards. */
@Injectable({ providedIn: 'root' })
export class RecentService {
  private readonly environment = inject(ENVIRONMENT);

  /** Returns the first five of more than six orders, otherwise those that aren't too old. */
  ordersToShow(orders: Order[]): Order[] {
    return orders.length > 6 ? orders.slice(0, 5) : this.checkOldestSupportedDay(orders);
  }

  checkOldestSupportedDay(orders: Order[]): Order[] {
    const oldest = dayjs().subtract(this.environment.recentOrdersDays || 90, 'day');
    return orders.filter(({ timeplaced }) => !timeplaced?.isBefore(oldest));
  }
}
