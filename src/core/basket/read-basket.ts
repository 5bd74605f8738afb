import { libraryEnvironment } from '../config/environment';
import { toUSD } from '../money/money';
import { DataOf } from '../record/base-model';
import { Basket } from './basket';

/** Creates a basket from a server response and fills in what the platform leaves to the app. */
export function readBasket(response: DataOf<Basket>): Basket {
  const basket = new Basket({ ...response, crosssell: response.cuvel?.cross_sell ?? [] });
  const suggested = basket.crosssell.map(({ id }) => id);
  basket.crosssell = basket.crosssell.filter(({ id }, index) => suggested.indexOf(id) === index);
  addUp(basket);
  labelDiscount(basket);
  addMargins(basket);
  return basket;
}

/** Fills in the amounts that a response leaves out, such as those of a new basket. */
function addUp(basket: Basket): void {
  basket.tip = toUSD(Number(basket.tip ?? 0));
  basket.discount ??= 0;
  basket.customerhandoffcharge ??= 0;
  basket.subtotal ??= toUSD(
    basket.products.reduce((sum, { totalcost }) => sum + Number(totalcost), 0),
  );
  basket.total ??= toUSD(
    basket.subtotal -
      basket.discount +
      basket.getTaxesAndFeesTotal() +
      basket.customerhandoffcharge +
      basket.tip,
  );
}

function labelDiscount(basket: Basket): void {
  const [reward] = basket.appliedrewards ?? [];
  if (reward) basket.discountlabel = reward.label;

  const [discount] = basket.discounts ?? [];
  if (!discount) return;
  basket.coupondiscount = discount.amount;
  if (basket.coupon) basket.discountlabel = basket.coupon.couponcode;
}

/**
 * Moves the earliest time back: for an empty basket, so the guest has time to fill it, and in
 * builds that promise a minimum time for pickup.
 */
function addMargins(basket: Basket): void {
  const { offsetOrderTime, orderTimeOffsetMinutes } = libraryEnvironment;
  const { earliestreadytime: earliest, readytime } = basket;
  if (!earliest) return;
  const lead = Number(basket.leadtimeestimateminutes);
  const ready = basket.timemode === 'asap' && readytime ? readytime : earliest;

  basket.earliestreadytime = basket.isEmpty() ? ready.add(lead < 15 ? 16 : 1, 'minute') : ready;

  if (
    offsetOrderTime &&
    lead < orderTimeOffsetMinutes &&
    Basket.isPickupMode(basket.deliverymode)
  ) {
    basket.earliestreadytime = basket.earliestreadytime.add(
      orderTimeOffsetMinutes - lead,
      'minute',
    );
    basket.leadtimeestimateminutes = orderTimeOffsetMinutes;
  }
}
