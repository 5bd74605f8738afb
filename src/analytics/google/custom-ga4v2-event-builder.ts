import { isHost } from '../../core/group-order/group-order';
import { allCategories } from '../../core/menu/menu-search';
import { hasEntry } from '../../core/menu/metadata-entry';
import { toUSD } from '../../core/money/money';
import type { SignalsService } from '../../core/signals/signals.service';
import {
  AddedToBasketEvent,
  linesOf,
  ProductImpressionEvent,
} from '../../core/state/event-state/event-payloads';
import type { RootState } from '../../core/state/root-state';
import { clock } from '../../core/time/clock';
import { libraryEnvironment } from '../../core/config/environment';
import type { EventBuilder } from '../event-builder';
import { buildItemsArray, ListedLine, visibleLines } from './ga4-items';
import {
  buildBasicBasketEvent,
  discountOf,
  ga4v2EventBuilder as base,
} from './ga4v2-event-builder';
import type { GoogleEvent, Parameters } from './google-event';

const { CAROUSEL, MENU, RECOMMENDED } = ProductImpressionEvent;

/** Lists that are reported by their own names, without the prefix for product lists. */
const ownNames = [CAROUSEL, MENU, RECOMMENDED];

/**
 * The brand's events for Google Analytics 4: the standard ones, extended by group order fields, and
 * those of features that only this app has.
 */
export const customGA4v2EventBuilder = (signals: SignalsService): EventBuilder<GoogleEvent> => ({
  ...base,

  genericTrackingEvent(details) {
    const { name, params } = base.genericTrackingEvent(details);
    const { step_name: _step, ...others } = params;
    return { name, params: name === 'sign_up_error' ? others : params };
  },

  pageViewed: (details) =>
    withParams(base.pageViewed(details), { hh: new Date(clock.now()).getHours() }),

  productImpressions(lines, state) {
    const list = lines[0]?.list;
    const shown = list === 'Beverages' ? beverages(lines) : lines;
    return withParams(
      withListPrefix(base.productImpressions(shown, state), list),
      groupOrderParams(state),
    );
  },

  productClicked: (details, state) =>
    withParams(
      withListPrefix(base.productClicked(details, state), details.list),
      groupOrderParams(state),
    ),

  productViewed: (details, state) =>
    withParams(base.productViewed(details, state), {
      view_method: details.spotlight ? 'Spotlight' : 'PDP',
      ...groupOrderParams(state),
    }),

  addedToBasket(lines, state) {
    const event = base.addedToBasket(lines, state);
    if (!event) return null;
    const added = visibleLines(lines);
    const suggested = signals.productIdAddedFromCart();
    const items = (event.ecommerce?.items ?? []).map((item, index) => {
      const line = added[index]!;
      const isSuggested = suggested !== null && line.categoryProduct?.id === suggested;
      if (isSuggested) signals.setProductIdAddedFromCart(null);
      return {
        ...item,
        price: priceOf(line),
        quantity: addedQuantity(line),
        ...(isSuggested && { item_list_name: RECOMMENDED }),
      };
    });
    const value = toUSD(items.reduce((sum, { price, quantity }) => sum + price * quantity, 0));
    return {
      name: event.name,
      params: { ...event.params, ...groupOrderParams(state) },
      ecommerce: { ...event.ecommerce, items, value },
    };
  },

  removedFromBasket(lines, state) {
    const event = base.removedFromBasket(lines, state);
    return event && withParams(event, groupOrderParams(state));
  },

  checkoutClicked: (details, state) =>
    withParams(base.checkoutClicked(details, state), groupOrderParams(state)),

  checkout: (details, state) => withParams(base.checkout(details, state), groupOrderParams(state)),

  accountLogin(details, { appState }) {
    const event = base.accountLogin(details);
    return event && withParams(event, { user_id: appState.authentication?.userguid });
  },

  discountAdded: ({ discount_amount, discount_name, discount_id, discount_code }) => ({
    name: 'discount_add',
    params: { discount_type: 'coupon', discount_amount, discount_name, discount_id, discount_code },
  }),

  startOrder: (details, state) =>
    withParams(base.startOrder(details), { basket_type: groupOrderParams(state)['basket_type'] }),

  JOIN_WAITLIST: (details) => ({
    name: 'waitlist_start',
    params: getEvtParams(details, [...sharedWaitlistKeys, 'special_requests']),
  }),
  WAITLIST_CHECKED_IN: (details) => ({
    name: 'waitlist_checkin',
    params: getEvtParams(details, [
      ...sharedWaitlistKeys,
      'checkin_mode',
      'special_requests',
      'party_id',
    ]),
  }),
  REMOVED_FROM_WAITLIST: (details) => ({
    name: 'waitlist_remove',
    params: getEvtParams(details, sharedWaitlistKeys),
  }),
  EDIT_WAITLIST: (details) => ({
    name: 'waitlist_edit',
    params: getEvtParams(details, [...sharedWaitlistKeys, 'store_location', 'special_requests']),
  }),

  REMOVE_DISCOUNT: ({ discount_event: _event, ...discount }) => ({
    name: 'discount_remove',
    params: { discount_type: 'coupon', ...discount },
  }),
  DISCOUNT_ERROR: (details) => ({
    name: 'discount_error',
    params: { discount_type: 'coupon', ...details },
  }),

  GROUP_ORDER_JOINED: (details) => ({ name: 'group_order_join', params: { ...details } }),
  GROUP_ORDER_LEFT: (details) => ({ name: 'group_order_leave', params: { ...details } }),
  GROUP_ORDER_INVITE: (details) => ({
    name: 'group_order_invite',
    params: { basket_type: 'group_order', ...details },
  }),

  OPEN_MENU_FILTER_MODAL: (details) => ({ name: 'filter_open', params: { ...details } }),
  SELECT_MENU_FILTER: (details) => ({ name: 'filter_option_select', params: { ...details } }),
  APPLY_MENU_FILTER: (details) => ({ name: 'filter_apply', params: { ...details } }),
  CLEAR_MENU_FILTER: (details) => ({ name: 'filter_clear', params: { ...details } }),

  SELECT_PROMOTION: ({ activeProduct, ...promotion }, { appState: { basket } }) => ({
    name: 'select_promotion',
    params: {},
    ecommerce: {
      ...promotion,
      items: [
        {
          item_brand: libraryEnvironment.vendorName,
          item_category: activeProduct?.category?.name,
          item_id: activeProduct && `${activeProduct.chainproductid}`,
          item_name: activeProduct?.name,
          price: activeProduct?.cost,
          quantity: activeProduct?.minimumquantity,
          affiliation: basket && `${basket.vendorid}`,
          // Nobody has chosen options yet.
          item_variant: 'Base',
        },
      ],
    },
  }),

  ORDER_UPDATE: ({ basket }, state) => ({
    name: 'order_update',
    params: { ...buildBasicBasketEvent(basket), ...groupOrderParams(state) },
  }),

  ADD_PAYMENT_INFO: ({ basket, payment_type }) => ({
    name: 'add_payment_info',
    params: {
      basket_id: basket?.id,
      order_mode: basket?.getDeliveryMode(),
      discount_amount: discountOf(basket),
      discount_type: basket?.discount ? 'coupon' : undefined,
    },
    ecommerce: {
      payment_type,
      coupon: basket?.coupon?.couponcode,
      currency: 'USD',
      value: basket?.total,
      items: basket && buildItemsArray(linesOf(basket), basket),
    },
  }),
});

const sharedWaitlistKeys = ['store_name', 'store_id', 'party_size', 'user_type', 'location_mode'];

function getEvtParams(details: object, keys: string[]): Parameters {
  return Object.fromEntries(Object.entries(details).filter(([key]) => keys.includes(key)));
}

function withParams(event: GoogleEvent, params: Parameters): GoogleEvent {
  return { ...event, params: { ...event.params, ...params } };
}

function groupOrderParams({ appState, localAppState: { groupOrder } }: RootState): Parameters {
  if (!groupOrder) return { basket_type: 'standard', user_role: 'standard' };
  return {
    basket_type: 'group order',
    group_order_id: groupOrder.id,
    user_role: isHost(appState.authentication, groupOrder) ? 'host' : 'participant',
  };
}

function withListPrefix(event: GoogleEvent, list: string | undefined): GoogleEvent {
  // A list without products has no name.
  if (!list || ownNames.includes(list)) return event;
  const renamed = (fields: Parameters) => ({
    ...fields,
    item_list_name: `Product List - ${fields['item_list_name']}`,
  });
  return {
    name: event.name,
    params: renamed(event.params),
    ecommerce: { ...event.ecommerce, items: event.ecommerce?.items?.map(renamed) },
  };
}

/** Returns all beverages, because the beverages page shows several menu categories at once. */
function beverages(lines: ListedLine[]): ListedLine[] {
  const { categoryProduct, list } = lines[0]!;
  return allCategories(categoryProduct?.category?.menu)
    .filter(({ metadata }) => hasEntry(metadata, 'parent_category', 'beverages'))
    .flatMap(({ products }) => products)
    .map((product, position) => ({ categoryProduct: product, position, list }));
}

/**
 * Returns the menu price. Reordered lines may have no menu product, so theirs comes from the line.
 */
function priceOf({ categoryProduct, basketProduct }: AddedToBasketEvent): number {
  return categoryProduct?.cost ?? basketProduct?.costperproduct ?? 0;
}

function addedQuantity({ basketProduct }: AddedToBasketEvent): number {
  const { quantity = 0, original_quantity = 0 } = basketProduct ?? {};
  return quantity > original_quantity ? quantity - original_quantity : quantity;
}
