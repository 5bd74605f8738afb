import type { Basket } from '../baskets/basket.ts';
import type { LocalTime } from '../platform/local-time.ts';
import type { User } from '../users/user.ts';
import type { Order, OrderStatus } from './order.ts';

/** The person who picks up or receives the food. */
export type Contact = Pick<User, 'firstName' | 'lastName' | 'email' | 'phone'>;

/** A payment, with what a refund needs. */
export interface Charge {
  amount: number;
  accountId?: string | number;
  giftCardNumber?: string;
}

/** An order as the server stores it. Its status is derived from the clock. */
export interface StoredOrder {
  id: string;
  /** The number that the guest gives at the counter. */
  number: string;
  ownerId: string | undefined;
  /** Undefined for past orders from the seed data. */
  contact: Contact | undefined;
  restaurantId: number;
  /** The basket at the time of the order. */
  basket: Basket;
  charges: Charge[];
  placedAt: LocalTime;
  /** Start of preparation, food ready, order completed. */
  startsAt: LocalTime;
  readyAt: LocalTime;
  endsAt: LocalTime;
  canceled: boolean;
  arrived: boolean;
  /** Fields that a developer or a test has overridden. */
  setByHand: Partial<Omit<Order, 'status'>>;
  /** Overrides the status `inPlaceOf` until the order leaves that status. */
  statusByHand: { shown: OrderStatus; inPlaceOf: OrderStatus } | undefined;
}
