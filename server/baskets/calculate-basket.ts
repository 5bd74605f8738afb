import { crossSell } from '../menu/table/products.ts';
import { showAppliedReward } from '../offers/show-reward.ts';
import { formatTime } from '../platform/local-time.ts';
import { roundToCents } from '../platform/money.ts';
import type { Basket, BasketChoice, BasketField, BasketProduct } from './basket.ts';
import { addUp, subtotalOf } from './money.ts';
import type { Shop } from './shop.ts';
import type { StoredBasket, StoredLine } from './stored-basket.ts';
import { earliestTime, isDelivery, leadMinutes } from './times.ts';

/** Returns the complete basket, with current prices and times. */
export function calculateBasket(shop: Shop, basket: StoredBasket): Basket {
  const restaurant = shop.restaurants.find(basket.restaurantId);
  const { wantedTime, mode } = basket;
  const earliest = earliestTime(shop, basket);
  const products = basket.lines.map((line) => showLine(shop, basket, line));
  return {
    id: basket.id,
    vendorid: basket.restaurantId,
    deliverymode: mode,
    timemode: basket.timeMode,
    timewanted: wantedTime === undefined ? null : formatTime(wantedTime),
    readytime: formatTime(wantedTime ?? earliest),
    earliestreadytime: formatTime(earliest),
    leadtimeestimateminutes: leadMinutes(restaurant, mode),
    products,
    ...billOf(shop, basket, products),
    coupon: basket.coupon ?? null,
    appliedrewards: shop.offers.rewardsOn(basket).map(showAppliedReward),
    donations: [],
    allowstip: restaurant.supportstip,
    deliveryaddress: basket.address ?? null,
    customfields: restaurant.customfields.map(
      ({ id, label, required, qualificationcriteria }): BasketField => ({
        id,
        label,
        value: basket.fieldValues.get(id) ?? null,
        isrequired: required,
        scope: qualificationcriteria ?? 'allorders',
      }),
    ),
    cuvel: {
      products: basket.lines.map(({ chainproductid }) => {
        const product = shop.menus.productEvenIfDisabled(basket.restaurantId, chainproductid);
        return {
          isExclusive: product?.metadata?.['product-type'] === 'exclusive',
          unavailablehandoffmodes: product?.notFor ?? [],
        };
      }),
      cross_sell: crossSell.map((chainproductid) => ({ chainproductid })),
      cross_sell_source_used: 'olo',
    },
  };
}

/** Calculates every amount of the basket from current prices. */
export function billOf(
  shop: Shop,
  basket: StoredBasket,
  products = basket.lines.map((line) => showLine(shop, basket, line)),
) {
  const { house, deliveryfee, supportstip } = shop.restaurants.find(basket.restaurantId);
  const subtotal = subtotalOf(products);
  const bill = {
    discounts: shop.offers.discountsOf(basket, subtotal),
    fees: basket.lines.length > 0 ? house.fees : [],
    customerhandoffcharge: isDelivery(basket.mode) ? deliveryfee : 0,
    // The tip stays stored, so it applies again if the bag moves to a restaurant that takes tips.
    tip: supportstip ? basket.tip : 0,
  };
  return addUp(subtotal, bill, house.taxRate);
}

function showLine(shop: Shop, { restaurantId }: StoredBasket, line: StoredLine): BasketProduct {
  const product = shop.menus.productEvenIfDisabled(restaurantId, line.chainproductid);
  const choices = line.choices.map(({ chainoptionid, quantity }, index): BasketChoice => {
    const option = product?.options.get(chainoptionid);
    const id = restaurantId * 100_000 + chainoptionid;
    const cost = option?.cost ?? 0;
    return {
      id: index + 1,
      choiceid: id,
      optionid: id,
      chainchoiceid: chainoptionid,
      name: option?.name ?? '',
      cost,
      price: cost,
      quantity,
    };
  });
  const extras = choices.reduce((total, { cost, quantity }) => total + cost * quantity, 0);
  const costperproduct = roundToCents((product?.cost ?? 0) + extras);
  return {
    id: line.id,
    productId: restaurantId * 10_000 + line.chainproductid,
    chainproductid: line.chainproductid,
    name: shop.menus.nameOf(line.chainproductid),
    quantity: line.quantity,
    costperproduct,
    totalcost: roundToCents(costperproduct * line.quantity),
    minimumquantity: 1,
    maximumquantity: product?.maximum ?? 10,
    recipient: line.recipient,
    specialinstructions: line.specialinstructions,
    status: null,
    choices,
  };
}
