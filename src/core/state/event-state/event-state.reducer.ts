import { createReducer } from '@ngrx/store';
import { fieldsSetBy, setsIn } from '../action-helpers';
import type { EventState } from './event-state';

const sets = setsIn<EventState>();

/** `EventStateActions` has a method of the same name for each. */
export const events = {
  addedToBasket: sets('ADD_TO_BASKET', 'addedToBasket'),
  removedFromBasket: sets('REMOVE_FROM_BASKET', 'removedFromBasket'),
  productClicked: sets('PRODUCT_CLICKED', 'productClicked'),
  productImpression: sets('PRODUCT_IMPRESSION', 'productImpressions'),
  productViewed: sets('PRODUCT_VIEWED', 'productViewed'),
  checkoutClicked: sets('CHECKOUT_CLICKED', 'checkoutClicked'),
  checkout: sets('CHECKOUT', 'checkout'),
  cancel: sets('CANCEL', 'orderCancelled'),
  context: sets('CONTEXT', 'context'),
  pageViewed: sets('PAGE_VIEWED', 'pageViewed'),
  accountCreated: sets('ACCOUNT_CREATED', 'accountCreated'),
  accountLogin: sets('ACCOUNT_LOGIN', 'accountLogin'),
  accountUpdated: sets('ACCOUNT_UPDATED', 'accountUpdated'),
  locationSearched: sets('LOCATION_SEARCHED', 'locationSearched'),
  storeViewed: sets('STORE_VIEWED', 'storeViewed'),
  genericEvent: sets('GENERIC_TRACKING_EVENT', 'genericTrackingEvent'),
  cartViewed: sets('CART_VIEWED', 'cartViewed'),
  menuViewed: sets('MENU_VIEWED', 'menuViewed'),
  discountAdded: sets('DISCOUNT_ADDED', 'discountAdded'),
  startOrder: sets('START_ORDER', 'startOrder'),
  setRWGToken: sets('RWG_TOKEN', 'rwgToken'),
};

export const reduceEventState = createReducer<EventState>({}, ...fieldsSetBy<EventState>(events));
