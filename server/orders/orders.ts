import { randomUUID } from 'node:crypto';
import type { Baskets } from '../baskets/baskets.ts';
import { findMode } from '../baskets/handoff.ts';
import type { Shop } from '../baskets/shop.ts';
import type { BasketSource, StoredBasket } from '../baskets/stored-basket.ts';
import { isDelivered } from '../baskets/times.ts';
import { checkWish } from '../baskets/wish.ts';
import type { Payments } from '../payment/payments.ts';
import { type LocalTime, MINUTE, parseTime } from '../platform/local-time.ts';
import { momentFrom } from '../platform/moment.ts';
import { PlatformError } from '../platform/platform-error.ts';
import { seed } from '../platform/seed.ts';
import type { User } from '../users/user.ts';
import type { Users } from '../users/users.ts';
import type { Firing } from './firing.ts';
import type { Order } from './order.ts';
import { type OrderRow, orderTable } from './order-table.ts';
import { showOrder, statusByClock, statusOf, wishesOf } from './show-order.ts';
import type { Charge, Contact, StoredOrder } from './stored-order.ts';

const driveMinutes = 10;

interface Terms {
  owner: User | undefined;
  contact?: Contact;
  charges: Charge[];
  /** Now, unless the order is one of the past. */
  placedAt?: LocalTime;
  readyAt?: LocalTime;
}

/** What guests have ordered, from the kitchen's first look to the last bite. */
export class Orders {
  private readonly all = new Map<string, StoredOrder>();
  private lastNumber = 480_100;

  constructor(
    private readonly platform: Shop & { baskets: Baskets; users: Users; payments: Payments },
  ) {
    // From the oldest on, so that the numbers rise as they do in life.
    for (const row of [...orderTable].reverse()) {
      seed('orders/order-table.ts', row.id, () => this.remember(row));
    }
  }

  get count(): number {
    return this.all.size;
  }

  find(id: string): StoredOrder {
    const order = this.all.get(id);
    if (!order) throw new PlatformError(404, 'We could not find this order.');
    return order;
  }

  /** Newest first. */
  of(owner: User): StoredOrder[] {
    return [...this.all.values()]
      .filter(({ ownerId }) => ownerId === owner.userId)
      .sort((one, other) => other.placedAt - one.placedAt);
  }

  show(order: StoredOrder): Order {
    return showOrder(this.platform, order);
  }

  /** The basket becomes an order. */
  place(
    basket: StoredBasket,
    { owner, contact, charges, ...times }: Terms,
    id = `or-${randomUUID()}`,
  ) {
    const { restaurants, baskets } = this.platform;
    const shown = baskets.show(basket);
    const placedAt = times.placedAt ?? restaurants.now(restaurants.find(basket.restaurantId));
    const readyAt = times.readyAt ?? parseTime(shown.readytime);
    const lead = shown.leadtimeestimateminutes * MINUTE;
    const startsAt = { asap: placedAt, advance: readyAt - lead, manualfire: Infinity };
    const order: StoredOrder = {
      id,
      number: `${++this.lastNumber}`,
      ownerId: owner?.userId,
      contact,
      restaurantId: basket.restaurantId,
      basket: shown,
      charges,
      placedAt,
      startsAt: startsAt[basket.timeMode],
      readyAt,
      endsAt: endOf(shown.deliverymode, readyAt),
      canceled: false,
      arrived: false,
      setByHand: {},
      statusByHand: undefined,
    };
    this.all.set(order.id, order);
    baskets.end(basket, order.id);
    return order;
  }

  /** Pays everything back. */
  cancel(order: StoredOrder): void {
    this.checkMayChange(order);
    const { payments, offers } = this.platform;
    for (const { giftCardNumber, amount } of order.charges) {
      const giftCard = giftCardNumber && payments.giftCards.find(giftCardNumber);
      if (giftCard) payments.giftCards.charge(giftCard, -amount);
    }
    if (order.basket.coupon) offers.giveBack(order.basket.coupon.couponcode);
    order.canceled = true;
    order.statusByHand = undefined;
  }

  /** Opens the order again as a basket, which has to be paid anew. */
  edit(order: StoredOrder, user: User | undefined): StoredBasket {
    this.checkMayChange(order);
    const { deliverymode, timewanted, deliveryaddress, customfields } = order.basket;
    const basket = this.platform.baskets.createFrom(
      {
        ...this.sourceOf(order.id),
        ignoreUnavailable: true,
        mode: deliverymode,
        fieldValues: customfields.flatMap(({ id, value }) => (value ? [[id, value]] : [])),
        ...(timewanted && { wantedTime: parseTime(timewanted) }),
        ...(deliveryaddress && { address: deliveryaddress }),
      },
      user,
    );
    this.cancel(order);
    return basket;
  }

  /** A guest opens an account with what the order says of them, and keeps the order there. */
  createUser(order: StoredOrder, password: string, emailOptIn: boolean): User {
    if (!order.contact || order.ownerId) {
      throw new PlatformError(409, 'This order belongs to an account already.');
    }
    const user = this.platform.users.add({ ...order.contact, emailOptIn }, password);
    order.ownerId = user.userId;
    return user;
  }

  /** The guest says when the kitchen may begin, and perhaps how the food is handed over. */
  fire(order: StoredOrder, { handoffmode, customfieldvalues = [] }: Firing): void {
    const { restaurants } = this.platform;
    const restaurant = restaurants.find(order.restaurantId);
    const { basket } = order;
    if (basket.timemode !== 'manualfire' || statusOf(this.platform, order) !== 'Scheduled') {
      throw new PlatformError(400, 'This order is already being prepared.');
    }
    const mode = findMode(restaurant, handoffmode ?? basket.deliverymode);
    const customfields = basket.customfields.map((field) => ({
      ...field,
      value: customfieldvalues.find(({ id }) => id === field.id)?.value ?? field.value,
    }));
    order.basket = { ...basket, deliverymode: mode, customfields };
    order.startsAt = restaurants.now(restaurant);
    order.readyAt = order.startsAt + basket.leadtimeestimateminutes * MINUTE;
    order.endsAt = endOf(mode, order.readyAt);
    order.statusByHand = undefined;
  }

  /** What a repeated order asks for. Refuses an unknown order with 404. */
  sourceOf(orderId: string): Pick<BasketSource, 'restaurantId' | 'lines'> {
    const { restaurantId, basket } = this.find(orderId);
    return { restaurantId, lines: wishesOf(basket.products) };
  }

  /** Sets fields by hand, for developers and tests. A status holds until the next thing happens. */
  change(orderId: string, { status, ...fields }: Partial<Order>): Order {
    const order = this.find(orderId);
    Object.assign(order.setByHand, fields);
    if (status) {
      order.statusByHand = { shown: status, inPlaceOf: statusByClock(this.platform, order) };
    }
    return this.show(order);
  }

  private checkMayChange(order: StoredOrder): void {
    if (statusOf(this.platform, order) !== 'Scheduled') {
      throw new PlatformError(400, 'This order is already being prepared.');
    }
  }

  private remember(row: OrderRow): void {
    const { baskets, menus, restaurants, users } = this.platform;
    const owner = users.get(row.owner);
    const now = restaurants.now(restaurants.find(row.restaurantId));
    const readyAt = momentFrom(row.ready, now);
    const basket = baskets.create(row.restaurantId, owner);
    for (const line of row.lines) baskets.addLine(basket, checkWish(menus, line));
    Object.assign(basket, {
      mode: row.mode,
      address: row.address,
      fieldValues: new Map(row.fields),
      ...(row.ahead && { timeMode: 'advance', wantedTime: readyAt }),
    });
    const order = this.place(
      basket,
      { owner, charges: [], placedAt: momentFrom(row.placed, now), readyAt },
      row.id,
    );
    order.canceled = row.canceled ?? false;
  }
}

function endOf(mode: StoredBasket['mode'], readyAt: LocalTime): LocalTime {
  return isDelivered(mode) ? readyAt + driveMinutes * MINUTE : readyAt;
}
