import { createAction, createReducer, on } from '@ngrx/store';
import { carries, fieldsOf } from '../fact';
import type { EventState } from './event-state';

const sets = <Field extends keyof EventState>() => carries<EventState[Field]>();
const replaces = fieldsOf<EventState>();

/** `EventStateActions` has a method of the same name for each. */
export const events = {
  addedToBasket: createAction('ADD_TO_BASKET', sets<'addedToBasket'>()),
  removedFromBasket: createAction('REMOVE_FROM_BASKET', sets<'removedFromBasket'>()),
  productClicked: createAction('PRODUCT_CLICKED', sets<'productClicked'>()),
  productImpression: createAction('PRODUCT_IMPRESSION', sets<'productImpressions'>()),
  productViewed: createAction('PRODUCT_VIEWED', sets<'productViewed'>()),
  checkoutClicked: createAction('CHECKOUT_CLICKED', sets<'checkoutClicked'>()),
  checkout: createAction('CHECKOUT', sets<'checkout'>()),
  cancel: createAction('CANCEL', sets<'orderCancelled'>()),
  context: createAction('CONTEXT', sets<'context'>()),
  pageViewed: createAction('PAGE_VIEWED', sets<'pageViewed'>()),
  accountCreated: createAction('ACCOUNT_CREATED', sets<'accountCreated'>()),
  accountLogin: createAction('ACCOUNT_LOGIN', sets<'accountLogin'>()),
  accountUpdated: createAction('ACCOUNT_UPDATED', sets<'accountUpdated'>()),
  locationSearched: createAction('LOCATION_SEARCHED', sets<'locationSearched'>()),
  storeViewed: createAction('STORE_VIEWED', sets<'storeViewed'>()),
  genericEvent: createAction('GENERIC_TRACKING_EVENT', sets<'genericTrackingEvent'>()),
  cartViewed: createAction('CART_VIEWED', sets<'cartViewed'>()),
  menuViewed: createAction('MENU_VIEWED', sets<'menuViewed'>()),
  discountAdded: createAction('DISCOUNT_ADDED', sets<'discountAdded'>()),
  startOrder: createAction('START_ORDER', sets<'startOrder'>()),
  setRWGToken: createAction('RWG_TOKEN', sets<'rwgToken'>()),
};

export const reduceEventState = createReducer<EventState>(
  {},
  on(events.addedToBasket, replaces('addedToBasket')),
  on(events.removedFromBasket, replaces('removedFromBasket')),
  on(events.productClicked, replaces('productClicked')),
  on(events.productImpression, replaces('productImpressions')),
  on(events.productViewed, replaces('productViewed')),
  on(events.checkoutClicked, replaces('checkoutClicked')),
  on(events.checkout, replaces('checkout')),
  on(events.cancel, replaces('orderCancelled')),
  on(events.context, replaces('context')),
  on(events.pageViewed, replaces('pageViewed')),
  on(events.accountCreated, replaces('accountCreated')),
  on(events.accountLogin, replaces('accountLogin')),
  on(events.accountUpdated, replaces('accountUpdated')),
  on(events.locationSearched, replaces('locationSearched')),
  on(events.storeViewed, replaces('storeViewed')),
  on(events.genericEvent, replaces('genericTrackingEvent')),
  on(events.cartViewed, replaces('cartViewed')),
  on(events.menuViewed, replaces('menuViewed')),
  on(events.discountAdded, replaces('discountAdded')),
  on(events.startOrder, replaces('startOrder')),
  on(events.setRWGToken, replaces('rwgToken')),
);
