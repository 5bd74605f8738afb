import { randomUUID } from 'node:crypto';
import type { Clock } from '../platform/clock.ts';
import { HOUR } from '../platform/local-time.ts';
import { PlatformError } from '../platform/platform-error.ts';
import type { User } from '../users/user.ts';
import { basketResponse } from './basket-response.ts';
import type { Basket } from './basket.ts';
import { calculateBasket } from './calculate-basket.ts';
import { findHandoff, deliversTo } from './handoff.ts';
import type { Shop } from './shop.ts';
import type { BasketSource, LineRequest, StoredBasket, StoredLine } from './stored-basket.ts';
import { findTimeProblem } from './times.ts';
import { validate } from './validate.ts';

const lifeTime = 48 * HOUR;

export class Baskets {
  private readonly all = new Map<string, StoredBasket>();

  constructor(private readonly platform: Shop & { clock: Clock }) {}

  /** Throws 404 for an unknown basket, and 400 with `num` 209 if it was ordered or has expired. */
  find(id: string): StoredBasket {
    const basket = this.peek(id);
    if (!basket) throw new PlatformError(404, 'We could not find this bag.');
    if (basket.orderId && basket.groupOrder) {
      throw new PlatformError(400, 'This group order has been placed.', { num: 209 });
    }
    if (basket.orderId || this.platform.clock.now() > basket.changedAt + lifeTime) {
      throw new PlatformError(400, 'Your bag has expired.', { num: 209 });
    }
    return basket;
  }

  /** Returns a basket even if it was ordered. Its `orderId` then names the order. */
  peek(id: string): StoredBasket | undefined {
    return this.all.get(id);
  }

  create(restaurantId: number, owner: User | undefined): StoredBasket {
    const restaurant = this.platform.restaurants.find(restaurantId);
    this.platform.restaurants.checkTakesOrders(restaurant);
    const basket: StoredBasket = {
      id: `bk-${randomUUID()}`,
      restaurantId: restaurant.id,
      ownerId: owner?.userId,
      groupOrder: undefined,
      mode: restaurant.house.handoff[0] ?? 'pickup',
      timeMode: 'asap',
      wantedTime: undefined,
      lines: [],
      lastLineId: 0,
      coupon: undefined,
      rewardIds: [],
      tip: 0,
      address: undefined,
      fieldValues: new Map(),
      changedAt: this.platform.clock.now(),
      wasValidated: false,
      orderId: undefined,
    };
    this.all.set(basket.id, basket);
    return basket;
  }

  /** Creates a basket with the lines of an earlier order or a favorite. */
  createFrom(source: BasketSource, owner: User | undefined): StoredBasket {
    const lines = this.availableLines(source);
    const basket = this.create(source.restaurantId, owner);
    for (const line of lines) this.addLine(basket, line);
    basket.fieldValues = new Map(source.fieldValues);

    const restaurant = this.platform.restaurants.find(source.restaurantId);
    if (source.address && deliversTo(restaurant, source.address)) basket.address = source.address;
    basket.mode = (source.mode && findHandoff(restaurant, source.mode)) ?? basket.mode;
    if (source.wantedTime && !findTimeProblem(this.platform, basket, source.wantedTime)) {
      basket.wantedTime = source.wantedTime;
      basket.timeMode = 'advance';
    }
    return basket;
  }

  addLine(basket: StoredBasket, line: LineRequest): StoredLine {
    basket.lastLineId += 1;
    const stored = { ...line, id: basket.lastLineId };
    basket.lines.push(stored);
    return stored;
  }

  /**
   * Changes a basket and returns it as the app reads it. If `change` throws, it must leave the
   * basket as it was. Removes a coupon whose conditions are no longer met.
   */
  change(id: string, user: User | undefined, change: (basket: StoredBasket) => void) {
    const basket = this.find(id);
    checkMayChange(basket, user);
    change(basket);
    basket.changedAt = this.platform.clock.now();
    const { discounts } = this.calculate(basket);
    if (!discounts.some(({ type }) => type === 'Coupon')) basket.coupon = undefined;
    return this.show(basket);
  }

  /** Returns the basket as the app reads it. */
  show(basket: StoredBasket) {
    const { house } = this.platform.restaurants.find(basket.restaurantId);
    const isTaxed = basket.wasValidated || !house.taxesLate;
    return basketResponse(this.calculate(basket), house, isTaxed);
  }

  /** Returns the complete basket, with current prices and times. */
  calculate(basket: StoredBasket): Basket {
    return calculateBasket(this.platform, basket);
  }

  /** Throws the first reason why the basket can't be ordered. */
  validate(basket: StoredBasket): void {
    validate(this.platform, basket);
    basket.wasValidated = true;
  }

  /** Makes a guest who signs in the owner of their bag, unless it already has an owner. */
  assignOwner(basketId: string, owner: User): void {
    const basket = this.peek(basketId);
    if (basket && !basket.orderId) basket.ownerId ??= owner.userId;
  }

  /** Throws if the bag belongs to another user, who alone may pay for it or start a group order. */
  checkOwner({ ownerId }: StoredBasket, user: User | undefined): void {
    if (ownerId && user && ownerId !== user.userId) {
      throw new PlatformError(403, 'This bag belongs to somebody else.');
    }
  }

  /** Marks the basket as ordered. From now on it can't be read or changed. */
  markOrdered(basket: StoredBasket, orderId: string): void {
    basket.orderId = orderId;
  }

  private availableLines({ restaurantId, lines, ignoreUnavailable }: BasketSource): LineRequest[] {
    const { menus } = this.platform;
    const isSold = ({ chainproductid }: LineRequest) =>
      menus.product(restaurantId, chainproductid) !== undefined;
    const isComplete = ({ chainproductid, choices }: LineRequest) =>
      choices.every(({ chainoptionid }) =>
        menus.hasOption(restaurantId, chainproductid, chainoptionid),
      );
    const available = lines.filter((line) => isSold(line) && isComplete(line));
    const missing = lines.filter((line) => !available.includes(line));
    if (missing.length > 0 && !ignoreUnavailable) {
      const names = missing.map(({ chainproductid }) => menus.nameOf(chainproductid)).join(', ');
      throw new PlatformError(400, `The following item(s) are currently unavailable: ${names}`, {
        num: missing.every(isSold) ? 212 : 211,
      });
    }
    return available;
  }
}

/** Throws while the host of a group order checks out, unless the host makes the change. */
function checkMayChange({ groupOrder }: StoredBasket, user: User | undefined): void {
  if (groupOrder?.locked && groupOrder.host.userId !== user?.userId) {
    throw new PlatformError(400, 'The host is checking out.');
  }
}
