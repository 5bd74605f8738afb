import { Baskets } from '../baskets/baskets.ts';
import { Faults } from '../dev/faults.ts';
import { GroupOrders } from '../group-orders/group-orders.ts';
import { Menus } from '../menu/menus.ts';
import { Offers } from '../offers/offers.ts';
import { Orders } from '../orders/orders.ts';
import { Payments } from '../payment/payments.ts';
import { Restaurants } from '../restaurants/restaurants.ts';
import { Saved } from '../saved/saved.ts';
import { Users } from '../users/users.ts';
import { Waitlist } from '../waitlist/waitlist.ts';
import { Clock } from './clock.ts';
import { Journal } from './journal.ts';

/**
 * Everything that the platform remembers, each area in its own hands, and the clock they share. The
 * areas do not know it: each names the others that it needs, and finds them here at each call, since
 * a reset puts new ones in their place.
 */
export class Platform {
  readonly clock = new Clock();
  readonly journal: Journal;
  readonly faults = new Faults();

  restaurants!: Restaurants;
  menus!: Menus;
  baskets!: Baskets;
  users!: Users;
  payments!: Payments;
  orders!: Orders;
  saved!: Saved;
  groupOrders!: GroupOrders;
  offers!: Offers;
  waitlist!: Waitlist;

  /** The clock shows `now` at first; without it, real time. */
  private readonly startsAt: number | undefined;

  constructor({ print = () => {}, now }: { print?: (line: string) => void; now?: number } = {}) {
    this.journal = new Journal(print);
    this.startsAt = now;
    this.reset();
  }

  /** The seed data again, dated from the given moment; without one from where the clock began. */
  reset(now = this.startsAt): void {
    this.clock.reset(now);
    this.journal.clear();
    this.faults.clear();
    this.seed();
  }

  /** Each area needs only those above it. */
  private seed(): void {
    this.restaurants = new Restaurants(this);
    this.menus = new Menus(this);
    this.offers = new Offers(this);
    this.baskets = new Baskets(this);
    this.users = new Users(this);
    this.payments = new Payments(this);
    this.orders = new Orders(this);
    this.saved = new Saved(this);
    this.groupOrders = new GroupOrders(this);
    this.waitlist = new Waitlist(this);
  }
}
