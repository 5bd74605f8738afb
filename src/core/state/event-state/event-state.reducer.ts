/*
 * Defines the event actions and the reducer that stores their payloads. An entry of `events` pairs
 * an action type with the `EventState` field that it sets, and `setterReducers` gets the same
 * entries to build the handlers. A new kind of event therefore needs a field in `EventState` and
 * an entry here, but no handler of its own.
 */
import { createReducer } from '@ngrx/store';
import { setterReducers, createSetterFor } from '../action-helpers';
import type { EventState } from './event-state';

/**
 * Fixes the state type once, so the calls below give only an action type and a field name.
 */
const createSetter = createSetterFor<EventState>();

/** `EventStateActions` has a method with the same name for each action. */
export const events = {
  addedToBasket: createSetter('ADD_TO_BASKET', 'addedToBasket'),
  removedFromBasket: createSetter('REMOVE_FROM_BASKET', 'removedFromBasket'),
  productClicked: createSetter('PRODUCT_CLICKED', 'productClicked'),
  productImpression: createSetter('PRODUCT_IMPRESSION', 'productImpressions'),
  productViewed: createSetter('PRODUCT_VIEWED', 'productViewed'),
  checkoutClicked: createSetter('CHECKOUT_CLICKED', 'checkoutClicked'),
  checkout: createSetter('CHECKOUT', 'checkout'),
  cancel: createSetter('CANCEL', 'orderCancelled'),
  context: createSetter('CONTEXT', 'context'),
  pageViewed: createSetter('PAGE_VIEWED', 'pageViewed'),
  accountCreated: createSetter('ACCOUNT_CREATED', 'accountCreated'),
  accountLogin: createSetter('ACCOUNT_LOGIN', 'accountLogin'),
  accountUpdated: createSetter('ACCOUNT_UPDATED', 'accountUpdated'),
  locationSearched: createSetter('LOCATION_SEARCHED', 'locationSearched'),
  storeViewed: createSetter('STORE_VIEWED', 'storeViewed'),
  genericEvent: createSetter('GENERIC_TRACKING_EVENT', 'genericTrackingEvent'),
  cartViewed: createSetter('CART_VIEWED', 'cartViewed'),
  menuViewed: createSetter('MENU_VIEWED', 'menuViewed'),
  discountAdded: createSetter('DISCOUNT_ADDED', 'discountAdded'),
  startOrder: createSetter('START_ORDER', 'startOrder'),
  setRWGToken: createSetter('RWG_TOKEN', 'rwgToken'),
};

/**
 * Starts empty, so a field is undefined until its first action.
 */
export const reduceEventState = createReducer<EventState>(
  {},
  ...setterReducers<EventState>(events),
);
