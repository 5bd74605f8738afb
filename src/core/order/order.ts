/*
 * Models a placed order and the records nested in it. The constructor copies the response into
 * typed fields, fills gaps from the restaurant and its menu, and then settles the times. That last
 * step also records whether a time was requested, which the methods for ASAP and later orders use
 * to classify `manualfire` orders. Times are kept in the restaurant's UTC offset.
 */
import { Discount, Fee } from '../basket/basket-charges';
import { BasketProduct } from '../basket/basket-product';
import type { TimeMode } from '../basket/handoff-mode';
import { Purchase } from '../basket/purchase';
import { libraryEnvironment } from '../config/environment';
import { BaseModel, DataOf, unset } from '../record/base-model';
import { Restaurant } from '../restaurant/restaurant';
import type { Dayjs } from '../time/dayjs';
import { offsetOf, readRestaurantTime } from '../time/restaurant-time';
import { completeLines } from './complete-lines';
import { DeliveryAddress } from './delivery-address';

/** A placed order. */
export class Order extends Purchase {
  arrivalstatus: string | null = null;
  billingaccountid: string | null = null;
  billingaccountids: string[] | null = null;
  customerhandoffcharge: number = unset;
  customfields: OrderCustomField[] | null = null;
  deliveryaddress: DeliveryAddress | null = null;
  discount: number = unset;
  discounts: Discount[] | null = null;
  hasolopass: boolean | null = null;
  id: string = unset;
  iseditable: boolean = unset;
  mode: string | null = null;
  /** The order number that guests see. */
  oloid: string = unset;
  orderref: string | null = null;
  posreferenceresponse: string | null = null;
  /** In orders, a line's `id` is the menu product's id. */
  products: BasketProduct[] = [];
  override salestax: number = unset;
  status = '';
  subtotal: number = unset;
  taxes: OrderTax[] | null = null;
  override timemode: TimeMode = unset;
  timeplaced: Dayjs | null = null;
  total: number = unset;
  vendorextref: string = unset;
  vendorid: number = unset;
  vendorname = '';
  deliveries: DeliveryStatus[] | null = null;
  tip: number = unset;
  unavailableproducts: BasketProduct[] | null = null;
  error: unknown = null;
  success: unknown = null;
  /** Whether a `manualfire` order has a requested time. */
  manualFireAsScheduledTime = false;
  declare readytime?: Dayjs | null;

  constructor(data?: DataOf<Order>) {
    super();
    // Must run after `super()` and this class's field initializers, which would otherwise reset
    // the copied values. The map names the class for each nested record.
    this.initialize(data, {
      unavailableproducts: BasketProduct,
      products: BasketProduct,
      taxes: OrderTax,
      deliveries: DeliveryStatus,
      discounts: Discount,
      customfields: OrderCustomField,
      deliveryaddress: DeliveryAddress,
      fees: Fee,
      restaurant: Restaurant,
    });
    // `||=` also replaces an empty name, which is the field's default; a name in the response
    // wins.
    this.vendorname ||= this.restaurant?.name ?? '';
    completeLines(this.products, this.restaurant);
    completeLines(this.unavailableproducts, this.restaurant);
    // Comes last because it needs the restaurant, the time mode and the custom fields.
    this.readTimes();
  }

  /**
   * The order of steps matters: both times are converted before the minimum compares them, and a
   * requested time comes last, so it replaces the result and isn't raised to the minimum.
   */
  private readTimes(): void {
    const offset = offsetOf(this.restaurant);
    if (this.timeplaced) this.timeplaced = readRestaurantTime(this.timeplaced, offset);
    if (this.readytime) this.readytime = readRestaurantTime(this.readytime, offset);

    if (this.readytime && this.timemode === 'asap')
      this.readytime = this.applyMinimumTime(this.readytime);

    // The first field with this label counts. If it is missing or its value is empty, the ready
    // time stays.
    const wanted = this.customfields?.find((field) => field.label === 'timewanted')?.value;
    if (wanted) {
      this.readytime = readRestaurantTime(wanted, offset);
      // Set in every time mode, but read only together with `inManualFireMode()`.
      this.manualFireAsScheduledTime = true;
    }
  }

  /** Applies the minimum pickup time, which the bag showed before. */
  private applyMinimumTime(ready: Dayjs): Dayjs {
    const { offsetOrderTime, orderTimeOffsetMinutes } = libraryEnvironment;
    // Without the time of placing there is nothing to count the minimum from.
    if (!offsetOrderTime || !this.isPickup() || !this.timeplaced) return ready;
    const earliest = this.timeplaced.add(orderTimeOffsetMinutes, 'minute');
    // Placed at 12:00 with 15 minutes, a ready time of 12:10 becomes 12:15 and 12:30 stays.
    // Applying it again changes nothing, so orders can be copied.
    return ready.isBefore(earliest) ? earliest : ready;
  }

  inASAPMode(): boolean {
    // A `manualfire` order without a requested time counts as ASAP; with one, it belongs to
    // `inLaterMode`.
    return this.timemode === 'asap' || (this.inManualFireMode() && !this.manualFireAsScheduledTime);
  }

  inLaterMode(): boolean {
    return (
      this.timemode === 'advance' ||
      this.timemode === 'later' ||
      (this.inManualFireMode() && this.manualFireAsScheduledTime)
    );
  }

  /** Unlike in `Basket`, drive-thru doesn't count as pickup. */
  isPickup(): boolean {
    return this.isInStorePickup() || this.isCurbside();
  }

  isScheduledOrder(): boolean {
    // Goes by the order's status and not its time mode, so it can differ from `inLaterMode`.
    return this.status === 'Scheduled';
  }
}

/**
 * A labelled value attached to an order. The one labelled `timewanted` carries the requested time
 * that `Order` reads.
 */
export class OrderCustomField extends BaseModel {
  isrequired = true;
  scope: string | null = null;
  validationregex: string | null = null;
  value: string | null = null;
  label: string | null = null;
  id = 0;

  constructor(data?: DataOf<OrderCustomField>) {
    super();
    this.initialize(data);
  }
}

/** The status of one delivery. */
export class DeliveryStatus extends BaseModel {
  id = 0;
  status = '';
  drivername: string | null = null;
  driverphonenumber: string | null = null;
  deliveryservice: string | null = null;

  constructor(data?: DataOf<DeliveryStatus>) {
    super();
    this.initialize(data);
  }
}

/**
 * One named tax in the order's `taxes`, separate from the single `salestax` amount.
 */
export class OrderTax extends BaseModel {
  label = '';
  tax: number = unset;

  constructor(data?: DataOf<OrderTax>) {
    super();
    this.initialize(data);
  }
}
