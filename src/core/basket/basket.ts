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
import { HandoffMode, handoffModes, TimeMode } from './handoff-mode';
import { Purchase } from './order-base';

/** The platform's additions to a basket; `products` has one entry for each line. */
interface BasketExtension {
  cross_sell?: DataOf<CategoryProduct>[] | null;
  cross_sell_source_used?: string;
  products?: { isExclusive?: boolean; unavailablehandoffmodes?: HandoffMode[] }[];
}

/**
 * What the restaurant wants to know besides, with what the guest has filled in. A basket that is made
 * anew, as after signing in, gets only those about the car: see `handOverLike()`.
 */
export interface BasketCustomField {
  id: number;
  label: string;
  value: string | null;
  isrequired: boolean;
  scope: string | null;
  validationregex?: string | null;
}

/** The guest's order in progress at one restaurant. */
export class Basket extends Purchase {
  static readonly ASAP = 'asap';
  static readonly MODE_PICKUP = 'pickup';
  static readonly MODE_CURBSIDE = 'curbside';

  declare id: string;
  declare vendorid: number;
  products: BasketProduct[] = [];
  override timemode: TimeMode | '' = '';
  /** None: as soon as possible. */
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
  /** Lines left behind by a transfer to another restaurant. */
  itemsnottransferred: string[] = [];
  /** What the platform refused of the lines that were sent last. */
  declare errors?: { message: string }[];
  isExclusive = false;

  static isPickupMode(mode: string | null | undefined): boolean {
    return mode === Basket.MODE_PICKUP || mode === Basket.MODE_CURBSIDE;
  }

  /** From another basket, or from what is stored of one; `readBasket()` makes one of an answer. */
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

  /** The calendar that says when this basket's handoff mode is served. */
  getCalendarKey(): CalendarType {
    return handoffModes[this.deliverymode].calendar;
  }

  /** When "as soon as possible" begins; nothing while the restaurant is open, or its hours are not known. */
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

  /** Whether the chosen time has come too close for the kitchen, as of when the basket was read. */
  isWantedTooSoon(): boolean {
    return !!this.timewanted?.isBefore(this.getEarliestReadyTime());
  }

  isPickup(): boolean {
    return this.isInStorePickup() || this.isCurbside() || this.isDriveThru();
  }

  isEmpty(): boolean {
    return !this.products.length;
  }
}
