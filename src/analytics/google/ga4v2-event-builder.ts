import type { Basket } from '../../core/basket/basket';
import { BasketOrigin } from '../../core/basket/basket-origin';
import { libraryEnvironment } from '../../core/config/environment';
import { toUSD } from '../../core/money/money';
import type { Order } from '../../core/order/order';
import { linesOf, ProductImpressionEvent } from '../../core/state/event-state/event-payloads';
import { buildItemsArray, ListedLine, sumOf, visibleLines } from './ga4-items';
import type { GoogleEvent, Parameters, StandardEventBuilder } from './google-event';

const currency = 'USD';

/** Google Analytics 4 events with their items and the basket. */
export const ga4v2EventBuilder = {
  pageViewed({ url, title }): GoogleEvent {
    const { isMobileApp, vendorName } = libraryEnvironment;
    if (isMobileApp) return { name: 'screen_view', params: { screen_name: title || null } };
    return {
      name: 'page_view',
      params: {
        page_title: title || `Online Ordering | ${vendorName}`,
        page_location: new URL(url, document.baseURI).href,
      },
    };
  },

  addedToBasket(lines, { appState: { basket } }): GoogleEvent | null {
    const added = visibleLines(lines);
    if (!added.length) return null;
    return {
      name: 'add_to_cart',
      params: { ...buildBasicBasketEvent(basket), add_method: added[0]?.addMethod },
      ecommerce: ecommerceParams(added, basket),
    };
  },

  removedFromBasket(lines, { appState: { basket } }): GoogleEvent | null {
    const removed = visibleLines(lines);
    if (!removed.length) return null;
    return {
      name: 'remove_from_cart',
      params: buildBasicBasketEvent(basket),
      ecommerce: ecommerceParams(removed, basket),
    };
  },

  productClicked({ categoryProduct, list, position }, { appState: { basket } }): GoogleEvent {
    return {
      name: 'select_item',
      params: { ...buildBasicBasketEvent(basket), item_list_name: list },
      ecommerce: {
        value: categoryProduct?.cost,
        currency,
        items: buildItemsArray([{ categoryProduct, list, position }], basket),
      },
    };
  },

  productImpressions(lines: ListedLine[], { appState: { basket } }): GoogleEvent {
    const list = lines[0]?.list;
    const isCrossSell = list === ProductImpressionEvent.RECOMMENDED;
    return {
      name: 'view_item_list',
      params: {
        ...buildBasicBasketEvent(basket),
        item_list_name: list,
        cross_sell_displayed: isCrossSell ? basket?.cuvel?.cross_sell_source_used : undefined,
      },
      ecommerce: { currency, items: buildItemsArray(lines, basket) },
    };
  },

  productViewed({ categoryProduct }, { appState: { basket } }): GoogleEvent {
    return {
      name: 'view_item',
      params: buildBasicBasketEvent(basket),
      ecommerce: {
        value: categoryProduct?.cost,
        currency,
        items: buildItemsArray([{ categoryProduct }], basket),
      },
    };
  },

  cartViewed({ products }, { appState: { basket } }): GoogleEvent {
    return {
      name: 'view_cart',
      params: {
        ...buildBasicBasketEvent(basket),
        discount_amount: discountOf(basket),
        discount_type: discountType(basket),
      },
      ecommerce: { coupon: basket?.coupon?.couponcode, ...ecommerceParams(products, basket) },
    };
  },

  checkoutClicked({ products }, { appState: { basket } }): GoogleEvent {
    return {
      name: 'begin_checkout',
      params: {
        ...buildBasicBasketEvent(basket),
        discount_amount: discountOf(basket),
        discount_type: discountType(basket),
      },
      ecommerce: { coupon: discountId(basket), ...ecommerceParams(products, basket) },
    };
  },

  checkout({ lastSessionOrder, paymentType }, { appState: { basket } }): GoogleEvent {
    const order = lastSessionOrder?.orderResponse;
    return {
      name: 'purchase',
      params: {
        ...buildBasicBasketEvent(basket),
        tip: basket?.tip,
        tip_option: tipOption(basket),
        discount_amount: discountOf(basket),
        fees: basket?.totalfees,
        donation: basket?.donations?.[0]?.amount,
        discount_type: discountType(basket),
        discount_id: discountId(basket),
      },
      ecommerce: {
        payment_type: paymentType,
        coupon: discountId(basket),
        currency,
        value: order && sumOf(linesOf(order)),
        tax: order?.salestax,
        shipping: order?.customerhandoffcharge,
        transaction_id: order && `T${order.oloid}`,
        items: basket && buildItemsArray(linesOf(basket), basket),
      },
    };
  },

  orderCancelled({ orderResponse: order }): GoogleEvent | null {
    if (!order) return null;
    const lines = order.products.map((basketProduct) => ({ basketProduct }));
    return {
      name: 'refund',
      params: { ...buildBasicBasketEvent(order), refund_type: 'cancel' },
      ecommerce: { transaction_id: `T${order.oloid}`, ...ecommerceParams(lines, order) },
    };
  },

  accountCreated: ({ type, success }): GoogleEvent | null =>
    success ? { name: 'sign_up', params: { method: type } } : null,

  accountLogin: ({ type, success }): GoogleEvent | null =>
    success ? { name: 'login', params: { method: type } } : null,

  accountUpdated: ({ type }): GoogleEvent => ({
    name: 'account_updated',
    params: { method: type },
  }),

  locationSearched: ({ orderType }): GoogleEvent => ({
    name: 'location_search',
    params: { order_mode: orderType },
  }),

  storeViewed: ({ location }): GoogleEvent => ({
    name: 'location_view',
    params: { store_name: location.name, store_id: location.id },
  }),

  genericTrackingEvent: ({ event_name, event, params, category, action, label }): GoogleEvent => ({
    name: event_name ?? event,
    params: { ...(params ?? { category, action, label }) },
  }),

  menuViewed: (_details, { appState: { basket } }): GoogleEvent => ({
    name: 'view_menu',
    params: buildBasicBasketEvent(basket),
  }),

  discountAdded({ discount_event, discount_amount }, { appState: { basket } }): GoogleEvent {
    const isReward = discount_event === 'reward_applied';
    return {
      name: 'discount_add',
      params: {
        discount_type: isReward ? 'rewards' : 'coupon',
        discount_amount,
        discount_id: isReward ? basket?.appliedrewards?.[0]?.getId() : basket?.coupon?.couponcode,
      },
    };
  },

  startOrder({ order, origin }): GoogleEvent {
    const basics = buildBasicBasketEvent(order);
    return origin === BasketOrigin.TRANSFER
      ? { name: 'order_transfer', params: basics }
      : { name: 'order_start', params: { ...basics, basket_origin: origin } };
  },
} satisfies StandardEventBuilder;

/** Returns the handoff, time and restaurant of the order. */
export function buildBasicBasketEvent(basket: Basket | Order | undefined): Parameters {
  return {
    order_mode: basket?.getDeliveryMode(),
    order_time: basket?.inASAPMode() ? 'asap' : 'scheduled',
    store_name: basket?.restaurant?.name,
    store_id: basket?.vendorid && `${basket.vendorid}`,
    basket_id: basket?.id,
  };
}

export function discountOf(basket: Basket | undefined): number | undefined {
  return basket?.discount || basket?.coupondiscount;
}

function ecommerceParams(
  lines: ListedLine[],
  basket: Basket | Order | undefined,
): Parameters & { items: Parameters[] } {
  return { currency, value: sumOf(lines), items: buildItemsArray(lines, basket) };
}

function discountType(basket: Basket | undefined): 'coupon' | 'rewards' | undefined {
  if (basket?.coupon) return 'coupon';
  return basket?.appliedrewards?.length ? 'rewards' : undefined;
}

function discountId(basket: Basket | undefined): string | number | undefined {
  return basket?.coupon?.couponcode ?? basket?.appliedrewards?.[0]?.getId();
}

/** Returns the tip as the chosen percentage, such as "15%". */
function tipOption(basket: Basket | undefined): string {
  if (!basket || !(basket.tip > 0)) return 'None';
  const percent = libraryEnvironment.tipAmountPercents.find(
    (one) => toUSD((basket.subtotal * one) / 100) === toUSD(basket.tip),
  );
  return percent === undefined ? 'Other' : `${percent}%`;
}
