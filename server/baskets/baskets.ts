import type { LocalTime } from '../platform/local-time.ts';
import { PlatformError } from '../platform/platform-error.ts';
import type { Platform } from '../platform/platform.ts';
import type { HandoffMode } from '../restaurants/restaurant.ts';
import type { User } from '../users/user.ts';
import type { Address, Basket, TimeMode } from './basket.ts';

/** A line by its brand-wide numbers, so that it can move to another restaurant. */
export interface LineWish {
  chainproductid: number;
  quantity: number;
  recipient: string;
  specialinstructions: string | null;
  choices: { chainoptionid: number; quantity: number }[];
}

/** What is remembered of a basket; prices and times are worked out when it is read. */
export interface StoredBasket {
  id: string;
  restaurantId: number;
  ownerId: string | undefined;
  mode: HandoffMode;
  timeMode: TimeMode;
  wantedTime: LocalTime | undefined;
  lines: (LineWish & { id: number })[];
  coupon: { couponcode: string; description: string } | undefined;
  rewardIds: number[];
  tip: number;
  address: Address | undefined;
  /** By the field's id. */
  fieldValues: Map<number, string>;
  changedAt: number;
  /** The order that the basket has become. */
  orderId: string | undefined;
}

export interface BasketSource {
  restaurantId: number;
  lines: LineWish[];
  /** Leave out what cannot be had, instead of refusing. */
  ignoreUnavailable: boolean;
  mode?: HandoffMode;
  wantedTime?: LocalTime;
  address?: Address;
}

/** The bags that guests are filling. */
export class Baskets {
  constructor(protected readonly platform: Platform) {}

  /** Refuses an unknown basket with 404, and one that was submitted or has expired with `num` 209. */
  find(id: string): StoredBasket {
    throw new PlatformError(404, `There is no basket ${id}.`);
  }

  /** Also a basket that was submitted: its `orderId` says what it became. */
  peek(_id: string): StoredBasket | undefined {
    return undefined;
  }

  create(_restaurantId: number, _owner: User | undefined): StoredBasket {
    throw new PlatformError(501, 'Not yet.');
  }

  createFrom(_source: BasketSource, _owner: User | undefined): StoredBasket {
    throw new PlatformError(501, 'Not yet.');
  }

  /** The basket as the app reads it, with every price and time as of now. */
  show(_basket: StoredBasket): Basket {
    throw new PlatformError(501, 'Not yet.');
  }

  /** Throws the first reason why the basket cannot be ordered as it is. */
  validate(_basket: StoredBasket): void {}

  /** A guest who signs in keeps the bag. */
  giveTo(_basketId: string, _owner: User): void {}

  /** The basket has become an order; from now on it cannot be read or changed. */
  end(basket: StoredBasket, orderId: string): void {
    basket.orderId = orderId;
  }
}
