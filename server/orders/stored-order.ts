import type { Basket } from '../baskets/basket.ts';
import type { LocalTime } from '../platform/local-time.ts';
import type { User } from '../users/user.ts';
import type { Order, OrderStatus } from './order.ts';

/** Who the food is for. */
export type Contact = Pick<User, 'firstName' | 'lastName' | 'email' | 'phone'>;

/** One payment of an order, as far as it can be paid back. */
export interface Charge {
  amount: number;
  accountId?: string;
  giftCardNumber?: string;
}

/** What is remembered of an order; its status follows from the clock. */
export interface StoredOrder {
  id: string;
  /** What the guest says at the counter. */
  number: string;
  ownerId: string | undefined;
  /** Orders of the past have none. */
  contact: Contact | undefined;
  restaurantId: number;
  /** As it was when it was ordered. */
  basket: Basket;
  charges: Charge[];
  placedAt: LocalTime;
  /** The kitchen begins, the food can be had, and all is over. */
  startsAt: LocalTime;
  readyAt: LocalTime;
  endsAt: LocalTime;
  canceled: boolean;
  arrived: boolean;
  /** Fields that a developer or a test wants to see. */
  setByHand: Partial<Omit<Order, 'status'>>;
  /** Shown in place of another status, until that one changes. */
  statusByHand: { shown: OrderStatus; inPlaceOf: OrderStatus } | undefined;
}
