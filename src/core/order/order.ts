import { Discount, Fee, taxesAndFees } from '../basket/basket-charges';
import { BasketProduct } from '../basket/basket-product';
import type { HandoffMode, TimeMode } from '../basket/handoff-mode';
import { libraryEnvironment } from '../config/environment';
import { BaseModel, DataOf, unset } from '../record/base-model';
import { Restaurant } from '../restaurant/restaurant';
import type { Dayjs } from '../time/dayjs';
import { offsetOf, readRestaurantTime, restaurantNow } from '../time/restaurant-time';
import { DeliveryAddress } from './delivery-address';

/** A placed order. */
export class Order extends BaseModel {
  arrivalstatus: string | null = null;
  billingaccountid: string | null = null;
  billingaccountids: string[] | null = null;
  customerhandoffcharge: number = unset;
  customfields: OrderCustomField[] | null = null;
  deliveryaddress: DeliveryAddress | null = null;
  deliverymode: HandoffMode = 'pickup';
  discount: number = unset;
  discounts: Discount[] | null = null;
  hasolopass: boolean | null = null;
  id: string = unset;
  iseditable: boolean = unset;
  mode: string | null = null;
  /** The ordering platform's order number, which guests see. */
  oloid: string = unset;
  orderref: string | null = null;
  posreferenceresponse: string | null = null;
  /** Here a line's `id` is the menu product's. */
  products: BasketProduct[] = [];
  salestax: number = unset;
  status = '';
  subtotal: number = unset;
  taxes: OrderTax[] | null = null;
  timemode: TimeMode = unset;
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
  /** A held order that carries a wanted time. */
  manualFireAsScheduledTime = false;
  declare readytime?: Dayjs | null;
  declare fees?: Fee[];
  declare restaurant?: Restaurant | null;

  constructor(data?: DataOf<Order>) {
    super();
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
    this.readTimes();
  }

  private readTimes(): void {
    const offset = offsetOf(this.restaurant);
    if (this.timeplaced) this.timeplaced = readRestaurantTime(this.timeplaced, offset);
    if (this.readytime) this.readytime = readRestaurantTime(this.readytime, offset);

    if (this.readytime && this.timemode === 'asap') this.readytime = this.promised(this.readytime);

    const wanted = this.customfields?.find((field) => field.label === 'timewanted')?.value;
    if (wanted) {
      this.readytime = readRestaurantTime(wanted, offset);
      this.manualFireAsScheduledTime = true;
    }
  }

  /** Never before the time that the bag has named. */
  private promised(ready: Dayjs): Dayjs {
    const { offsetOrderTime, orderTimeOffsetMinutes } = libraryEnvironment;
    if (!offsetOrderTime || !this.isPickup() || !this.timeplaced) return ready;
    const earliest = this.timeplaced.add(orderTimeOffsetMinutes, 'minute');
    return ready.isBefore(earliest) ? earliest : ready;
  }

  /** Now, by the restaurant's clock. */
  getCurrentTime(): Dayjs {
    return restaurantNow(offsetOf(this.restaurant));
  }

  getDeliveryMode(): HandoffMode {
    return this.deliverymode;
  }

  inASAPMode(): boolean {
    return this.timemode === 'asap' || (this.inManualFireMode() && !this.manualFireAsScheduledTime);
  }

  inLaterMode(): boolean {
    return (
      this.timemode === 'advance' ||
      this.timemode === 'later' ||
      (this.inManualFireMode() && this.manualFireAsScheduledTime)
    );
  }

  inManualFireMode(): boolean {
    return this.timemode === 'manualfire';
  }

  isDelivery(): boolean {
    return this.isDispatch() || this.deliverymode === 'delivery';
  }

  isDispatch(): boolean {
    return this.deliverymode === 'dispatch';
  }

  /** Unlike a basket's, without drive-thru. */
  isPickup(): boolean {
    return this.isInStorePickup() || this.isCurbside();
  }

  isInStorePickup(): boolean {
    return this.deliverymode === 'pickup';
  }

  isCurbside(): boolean {
    return this.deliverymode === 'curbside';
  }

  isDriveThru(): boolean {
    return this.deliverymode === 'drivethru';
  }

  isScheduledOrder(): boolean {
    return this.status === 'Scheduled';
  }

  getTaxesAndFeesTotal(): number {
    return taxesAndFees(this.fees, this.salestax);
  }
}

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

/** How far one delivery of an order has come. */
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

export class OrderTax extends BaseModel {
  label = '';
  tax: number = unset;

  constructor(data?: DataOf<OrderTax>) {
    super();
    this.initialize(data);
  }
}
