import { LoyaltyReward } from '../loyalty/loyalty-reward';
import { CategoryProduct } from '../menu/category-product';
import { DeliveryAddress } from '../order/delivery-address';
import type { DataOf } from '../record/base-model';
import { CalendarType } from '../restaurant/calendar';
import { Restaurant } from '../restaurant/restaurant';
import { Dayjs } from '../time/dayjs';
import { offsetOf, readRestaurantTime } from '../time/restaurant-time';
import { Discount, Donation, Fee } from './basket-charges';
import { BasketProduct } from './basket-product';
import { foodLines } from './food-lines';
import { HandoffMode, handoffFactsOf, TimeMode } from './handoff-mode';
import { Purchase } from './purchase';

/** Extra basket data from the platform; `products` has one entry per line. */
interface BasketExtension {
  cross_sell?: DataOf<CategoryProduct>[] | null;
  cross_sell_source_used?: string;
  products?: { isExclusive?: boolean; unavailablehandoffmodes?: HandoffMode[] }[];
}

/**
 * An extra question of the restaurant, with the guest's response. When a basket is rebuilt, for
 * example after signing in, only the fields about the car are copied.
 */
export interface BasketCustomField {
  id: number;
  label: string;
  value: string | null;
  isrequired: boolean;
  scope: string | null;
  validationregex?: string | null;
}

/** The guest's unfinished order at one restaurant. */
export class Basket extends Purchase {
  static readonly ASAP = 'asap';
  static readonly MODE_PICKUP = 'pickup';
  static readonly MODE_CURBSIDE = 'curbside';

  declare id: string;
  declare vendorid: number;
  products: BasketProduct[] = [];
  override timemode: TimeMode | '' = '';
  /** Null or undefined means ASAP. */
  declare timewanted?: Dayjs | null;
  declare readytime?: Dayjs | null;
  declare earliestreadytime?: Dayjs | null;
  declare leadtimeestimateminutes: number;
  declare subtotal: number;
  declare total: number;
  declare discount: number;
  declare customerhandoffcharge: number;
  declare tip: number;
  declare allowstip: boolean;
  declare coupon?: { couponcode: string; description?: string } | null;
  declare coupondiscount?: number;
  declare discountlabel?: string;
  declare discounts?: Discount[];
  declare appliedrewards?: LoyaltyReward[];
  declare totalfees?: number;
  declare donations?: Donation[];
  declare deliveryaddress?: DeliveryAddress | null;
  declare customfields?: BasketCustomField[];
  declare cuvel?: BasketExtension | null;
  crosssell: CategoryProduct[] = [];
  /** Names of items that were dropped when the basket moved to another restaurant. */
  itemsnottransferred: string[] = [];
  /** Errors for the lines that were sent last. */
  declare errors?: { message: string }[];
  /**
   * Belongs to a user who logged out, so it's copied before the next request. If the platform refuses
   * some dishes, the basket only loses this mark, address and car, and `foreignBasketId` has its id.
   */
  declare hasFormerOwner?: boolean;
  isExclusive = false;

  static isPickupMode(mode: string | null | undefined): boolean {
    return mode === Basket.MODE_PICKUP || mode === Basket.MODE_CURBSIDE;
  }

  /** Copies another basket or a stored one. For server responses, use `readBasket()`. */
  constructor(data: DataOf<Basket>) {
    super();
    this.initialize(data, {
      restaurant: Restaurant,
      donations: Donation,
      products: BasketProduct,
      appliedrewards: LoyaltyReward,
      deliveryaddress: DeliveryAddress,
      discounts: Discount,
      fees: Fee,
      crosssell: CategoryProduct,
    });
    const offset = offsetOf(this.restaurant);
    for (const time of ['timewanted', 'readytime', 'earliestreadytime'] as const) {
      const text = this[time];
      if (text != null) this[time] = text ? readRestaurantTime(text, offset) : null;
    }
  }

  inASAPMode(): boolean {
    return this.timemode === 'asap' || (this.timemode === 'manualfire' && !this.timewanted);
  }

  inLaterMode(): boolean {
    return this.timemode === 'advance' || this.timemode === 'later';
  }

  /** Returns the calendar with the hours of this basket's handoff mode. */
  getCalendarKey(): CalendarType {
    return handoffFactsOf(this.deliverymode).calendar;
  }

  /**
   * Returns when the restaurant opens, for an ASAP order while it's closed. Undefined if it's open
   * or its hours are unknown.
   */
  getOpening(): Dayjs | undefined {
    const hours = this.restaurant?.getServingHours(this.getCalendarKey());
    const now = this.getCurrentTime();
    if (!this.inASAPMode() || !hours || hours.covers(now)) return undefined;
    return hours.openingAfter(now);
  }

  getTimeWanted(): Dayjs {
    return this.timewanted ?? this.getCurrentTime();
  }

  getEarliestReadyTime(): Dayjs {
    return this.earliestreadytime ?? this.getCurrentTime();
  }

  /**
   * Whether the chosen time is earlier than the kitchen could manage when the basket was loaded.
   */
  isWantedTooSoon(): boolean {
    return !!this.timewanted?.isBefore(this.getEarliestReadyTime());
  }

  isPickup(): boolean {
    return this.isInStorePickup() || this.isCurbside() || this.isDriveThru();
  }

  /** Whether there is nothing to eat or drink in it. Utensils alone can't be ordered. */
  isEmpty(): boolean {
    return !foodLines(this).length;
  }
}
