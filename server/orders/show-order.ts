/*
 * Turns a stored order into the shape that the app reads. Amounts come from the basket kept in the
 * order, while the status is worked out at each call from the restaurant's current time. Each
 * basket line becomes an order line, which is then checked against the present menu and put among
 * the available or the unavailable products. Other functions turn lines back into requests for a
 * new basket.
 */
import type { BasketProduct } from '../baskets/basket.ts';
import type { Shop } from '../baskets/shop.ts';
import type { LineRequest } from '../baskets/stored-basket.ts';
import { formatTime } from '../platform/local-time.ts';
import type { Order, OrderProduct, OrderStatus } from './order.ts';
import type { StoredOrder } from './stored-order.ts';

/** Returns the order as the app reads it, with its current status. */
export function showOrder(shop: Shop, order: StoredOrder): Order {
  const { basket, restaurantId } = order;
  const restaurant = shop.restaurants.find(restaurantId);
  const status = statusOf(shop, order);
  const products = basket.products.map((line) => toOrderProduct(shop, restaurantId, line));
  // The filter keeps the same objects, so `includes` below can find the unavailable rest by
  // identity. Mapping the lines anew would break that.
  const available = products.filter((line) => isAvailable(shop, restaurantId, line));
  // `setByHand` is spread last so that its fields replace the derived ones. Its type leaves out
  // the status, which is overridden through `statusByHand` instead.
  return {
    id: order.id,
    oloid: order.number,
    orderref: '',
    status,
    iseditable: status === 'Scheduled',
    hasolopass: false,
    timemode: basket.timemode,
    timeplaced: formatTime(order.placedAt),
    readytime: wantedByField(order) ?? formatTime(order.readyAt),
    deliverymode: basket.deliverymode,
    vendorid: restaurantId,
    ...(!restaurant.house.sendsLess && { vendorname: restaurant.name }),
    vendorextref: restaurant.extref,
    products: available,
    unavailableproducts: products.filter((line) => !available.includes(line)),
    subtotal: basket.subtotal,
    discount: basket.discount,
    // Only baskets include the type of a discount and the note of a fee.
    discounts: basket.discounts.map(({ description, amount, type }) => ({
      description: (type === 'Coupon' && basket.coupon?.description) || description,
      amount,
    })),
    salestax: basket.salestax,
    taxes: [{ label: 'Tax', tax: basket.salestax }],
    fees: basket.fees.map(({ description, amount }) => ({ description, amount })),
    customerhandoffcharge: basket.customerhandoffcharge,
    tip: basket.tip,
    total: basket.total,
    customfields: basket.customfields,
    deliveryaddress: basket.deliveryaddress,
    arrivalstatus: order.arrived ? 'arrived' : null,
    billingaccountids: order.charges.flatMap(({ accountId }) => accountId ?? []),
    ...order.setByHand,
  };
}

/**
 * An override holds only while the clock still gives the status that it replaced. With `shown`
 * "Completed" and `inPlaceOf` "Scheduled", the order shows "Completed" until `startsAt`, then "In
 * Progress".
 */
export function statusOf(shop: Shop, order: StoredOrder): OrderStatus {
  const status = statusByClock(shop, order);
  const { shown, inPlaceOf } = order.statusByHand ?? {};
  return shown && inPlaceOf === status ? shown : status;
}

/**
 * Cancellation wins over any time. Each limit belongs to the later status: at exactly `startsAt`
 * the order is "In Progress", at exactly `endsAt` it is "Completed".
 */
export function statusByClock(shop: Shop, order: StoredOrder): OrderStatus {
  const now = shop.restaurants.now(shop.restaurants.find(order.restaurantId));
  if (order.canceled) return 'Canceled';
  if (now < order.startsAt) return 'Scheduled';
  return now < order.endsAt ? 'In Progress' : 'Completed';
}

/** Converts a basket's line to one of an order, which is identified by the product's id. */
export function toOrderProduct(
  shop: Shop,
  restaurantId: number,
  line: BasketProduct,
): OrderProduct {
  const { house } = shop.restaurants.find(restaurantId);
  // Looks up disabled products too, so that an old order can still show images. If nothing is
  // found, `images` is undefined.
  const product = shop.menus.productEvenIfDisabled(restaurantId, line.chainproductid);
  return {
    id: line.productId,
    productId: line.productId,
    productid: line.productId,
    chainproductid: line.chainproductid,
    name: line.name,
    quantity: line.quantity,
    costperproduct: line.costperproduct,
    totalcost: line.totalcost,
    recipient: line.recipient,
    specialinstructions: line.specialinstructions,
    ...(!house.sendsLess && { images: product?.images }),
    choices: line.choices.map(({ price: _price, ...choice }) => choice),
  };
}

/** Returns whether the product and its chosen options are currently available. */
export function isAvailable(shop: Shop, restaurantId: number, line: OrderProduct): boolean {
  const { menus } = shop;
  // One missing option makes the whole line unavailable. A line without choices depends on the
  // product alone.
  return (
    menus.product(restaurantId, line.chainproductid) !== undefined &&
    line.choices.every(({ chainchoiceid }) =>
      menus.hasOption(restaurantId, line.chainproductid, chainchoiceid),
    )
  );
}

/** Returns the data needed to add the same lines to another basket. */
export function toLineRequests(lines: (OrderProduct | BasketProduct)[]): LineRequest[] {
  return lines.map(({ chainproductid, quantity, recipient, specialinstructions, choices }) => ({
    chainproductid,
    quantity,
    recipient,
    specialinstructions,
    choices: choices.map(({ chainchoiceid, quantity }) => ({
      chainoptionid: chainchoiceid,
      quantity,
    })),
  }));
}

/**
 * Returns the wanted time if the restaurant stores it in a custom field, such as
 * "2026-03-10T09:45:00.000-05:00".
 */
function wantedByField({ basket }: StoredOrder): string | undefined {
  const value = basket.customfields.find(({ label }) => label === 'timewanted')?.value;
  // Keeps the clock time as written and drops seconds and offset: the example above gives
  // "20260310 09:45". A missing or different value gives undefined, and `showOrder` falls back to
  // `readyAt`.
  const [, year, month, day, time] = /^(\d{4})-(\d\d)-(\d\d)T(\d\d:\d\d)/.exec(value ?? '') ?? [];
  return year && `${year}${month}${day} ${time}`;
}
