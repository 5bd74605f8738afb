/*
 * Keeps the placed orders in memory and carries them through their life. `place` creates an order
 * from a basket and fixes its calculated content and the moments of start, readiness and end. The
 * status isn't stored: `statusOf` derives it from these moments, the cancellation and an override
 * by hand. Canceling, editing and starting by hand are allowed only while that status is
 * `Scheduled`. The seed orders take the same path through `place` when the class is constructed.
 */
import { randomUUID } from 'node:crypto';
import type { Baskets } from '../baskets/baskets.ts';
import { requireHandoff } from '../baskets/handoff.ts';
import type { Shop } from '../baskets/shop.ts';
import type { BasketSource, StoredBasket } from '../baskets/stored-basket.ts';
import { isDelivery } from '../baskets/times.ts';
import { checkSeedLine } from '../baskets/seed-line.ts';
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
import { showOrder, statusByClock, statusOf, toLineRequests } from './show-order.ts';
import type { Charge, Contact, StoredOrder } from './stored-order.ts';

/**
 * Time between the end of preparation and the arrival of a delivery.
 */
const driveMinutes = 10;

interface OrderDetails {
  owner: User | undefined;
  contact?: Contact;
  charges: Charge[];
  /** Default: now. The seed data sets it for past orders. */
  placedAt?: LocalTime;
  readyAt?: LocalTime;
}

export class Orders {
  private readonly all = new Map<string, StoredOrder>();
  /**
   * Raised before use, so the first order gets number 480101.
   */
  private lastNumber = 480_100;

  constructor(
    private readonly platform: Shop & { baskets: Baskets; users: Users; payments: Payments },
  ) {
    // Oldest first, so that order numbers increase over time.
    for (const row of [...orderTable].reverse()) {
      seed('orders/order-table.ts', row.id, () => this.addPastOrder(row));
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

  /** Returns the user's orders, newest first. */
  ofUser(owner: User): StoredOrder[] {
    return [...this.all.values()]
      .filter(({ ownerId }) => ownerId === owner.userId)
      .sort((one, other) => other.placedAt - one.placedAt);
  }

  show(order: StoredOrder): Order {
    return showOrder(this.platform, order);
  }

  /** Turns a basket into an order. */
  place(
    basket: StoredBasket,
    { owner, contact, charges, ...times }: OrderDetails,
    id = `or-${randomUUID()}`,
  ) {
    const { restaurants, baskets } = this.platform;
    const shown = baskets.calculate(basket);
    const placedAt = times.placedAt ?? restaurants.now(restaurants.find(basket.restaurantId));
    const readyAt = times.readyAt ?? parseTime(shown.readytime);
    const lead = shown.leadtimeestimateminutes * MINUTE;
    // The moment when preparation starts. An order wanted at 09:45 with a lead time of 12 minutes
    // starts at 09:33. A manual-fire order starts at `Infinity`, which the clock doesn't reach,
    // until `fire` sets a real time.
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
    baskets.markOrdered(basket, order.id);
    return order;
  }

  /** Cancels the order, and refunds gift cards and offers. */
  cancel(order: StoredOrder): void {
    this.checkMayChange(order);
    const { payments, offers } = this.platform;
    // A negative charge puts the amount back on the card. Charges without a gift card number are
    // skipped.
    for (const { giftCardNumber, amount } of order.charges) {
      const giftCard = giftCardNumber && payments.giftCards.find(giftCardNumber);
      if (giftCard) payments.giftCards.charge(giftCard, -amount);
    }
    if (order.basket.coupon) offers.markUnused(order.basket.coupon.couponcode);
    order.canceled = true;
    // Drops an override, so that the order shows as `Canceled`.
    order.statusByHand = undefined;
  }

  /** Cancels the order and returns a new basket with its content, which has to be paid again. */
  edit(order: StoredOrder, user: User | undefined): StoredBasket {
    // Checked before the basket is created, because `cancel` would refuse too late and leave an
    // unwanted basket behind.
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
    // Runs last, so that a failure to create the basket leaves the order in place.
    this.cancel(order);
    return basket;
  }

  /** Creates an account from the order's contact details and adds the order to it. */
  createUser(order: StoredOrder, password: string, emailOptIn: boolean): User {
    // Covers orders placed by a user, orders that already created an account, and ones without
    // contact details, such as the seed orders.
    if (!order.contact || order.ownerId) {
      throw new PlatformError(409, 'This order belongs to an account already.');
    }
    const user = this.platform.users.add({ ...order.contact, emailOptIn }, password);
    // Assigned after `add`, so a rejected password leaves the order free for another attempt.
    order.ownerId = user.userId;
    return user;
  }

  /**
   * Starts the preparation of a manual-fire order. The guest may change the handoff at this point.
   */
  fire(order: StoredOrder, { handoffmode, customfieldvalues = [] }: Firing): void {
    const { restaurants } = this.platform;
    const restaurant = restaurants.find(order.restaurantId);
    const { basket } = order;
    if (basket.timemode !== 'manualfire' || statusOf(this.platform, order) !== 'Scheduled') {
      throw new PlatformError(400, 'This order is already being prepared.');
    }
    // Comes before the assignments below, so a refused handoff leaves the order unchanged.
    const mode = requireHandoff(restaurant, handoffmode ?? basket.deliverymode);
    // A field the guest doesn't mention keeps its value, while an empty text replaces it, since
    // `??` falls back only on null and undefined.
    const customfields = basket.customfields.map((field) => ({
      ...field,
      value: customfieldvalues.find(({ id }) => id === field.id)?.value ?? field.value,
    }));
    order.basket = { ...basket, deliverymode: mode, customfields };
    // The lead time counts from now: started at 10:00 with 12 minutes, the order is ready at
    // 10:12. The three times have to change together, because the status and the delivery progress
    // depend on them.
    order.startsAt = restaurants.now(restaurant);
    order.readyAt = order.startsAt + basket.leadtimeestimateminutes * MINUTE;
    order.endsAt = endOf(mode, order.readyAt);
    order.statusByHand = undefined;
  }

  /** Returns the content for a reorder. Throws 404 for an unknown order. */
  sourceOf(orderId: string): Pick<BasketSource, 'restaurantId' | 'lines'> {
    const { restaurantId, basket } = this.find(orderId);
    return { restaurantId, lines: toLineRequests(basket.products) };
  }

  /**
   * Overrides fields, for developers and tests. A status lasts until the order's real status
   * changes.
   */
  change(orderId: string, { status, ...fields }: Partial<Order>): Order {
    const order = this.find(orderId);
    // Adds to earlier overrides, and a later value for the same field wins.
    Object.assign(order.setByHand, fields);
    if (status) {
      // Remembers the clock's status at this moment, so that the override can end once that status
      // changes. `Scheduled` set in place of `In Progress` holds until the order is `Completed`.
      order.statusByHand = { shown: status, inPlaceOf: statusByClock(this.platform, order) };
    }
    return this.show(order);
  }

  private checkMayChange(order: StoredOrder): void {
    if (statusOf(this.platform, order) !== 'Scheduled') {
      throw new PlatformError(400, 'This order is already being prepared.');
    }
  }

  private addPastOrder(row: OrderRow): void {
    const { baskets, menus, restaurants, users } = this.platform;
    const owner = users.get(row.owner);
    const now = restaurants.now(restaurants.find(row.restaurantId));
    const readyAt = momentFrom(row.ready, now);
    const basket = baskets.create(row.restaurantId, owner);
    for (const line of row.lines) baskets.addLine(basket, checkSeedLine(menus, line));
    // Written straight to the basket, without the methods that serve the app. Orders without
    // `ahead` keep the basket's initial time mode.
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
    // `place` creates orders that aren't canceled, and `cancel` would refuse one whose time has
    // passed, so the flag is set here.
    order.canceled = row.canceled ?? false;
  }
}

/**
 * A pickup ends when it's ready. A delivery ready at 09:57 ends at 10:07.
 */
function endOf(mode: StoredBasket['mode'], readyAt: LocalTime): LocalTime {
  return isDelivery(mode) ? readyAt + driveMinutes * MINUTE : readyAt;
}
