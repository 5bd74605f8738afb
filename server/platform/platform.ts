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
 * The platform's data, one object for each area, and the clock that they share. An area gets the
 * platform and reads the other areas from it on each call, because `reset()` replaces them all.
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

  /** Where the clock starts. If undefined, it shows real time. */
  private readonly startsAt: number | undefined;

  constructor({ print = () => {}, now }: { print?: (line: string) => void; now?: number } = {}) {
    this.journal = new Journal(print);
    this.startsAt = now;
    this.reset();
  }

  /**
   * Restores the seed data. Its dates are relative to `now`, which defaults to the clock's start.
   */
  reset(now = this.startsAt): void {
    this.clock.reset(now);
    this.journal.clear();
    this.faults.clear();
    this.seed();
  }

  /** The order matters: each area's constructor may use only those above it. */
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
