import type {
  AccountCreatedEvent,
  AccountLoginEvent,
  AccountUpdatedEvent,
  AddedToBasketEvent,
  CancelEvent,
  CartViewedEvent,
  CheckoutClickedEvent,
  CheckoutEvent,
  DiscountAddedEvent,
  GenericEvent,
  LocationSearchedEvent,
  MenuViewedEvent,
  PageViewedEvent,
  ProductClickedEvent,
  ProductImpressionEvent,
  ProductViewedEvent,
  RemovedFromBasketEvent,
  StartOrderEvent,
  StoreViewedEvent,
} from './event-payloads';

/** The last analytics event of each kind, and two values that events need. */
export interface EventState {
  addedToBasket?: AddedToBasketEvent[];
  removedFromBasket?: RemovedFromBasketEvent[];
  productClicked?: ProductClickedEvent;
  productImpressions?: ProductImpressionEvent[];
  productViewed?: ProductViewedEvent;
  checkoutClicked?: CheckoutClickedEvent;
  checkout?: CheckoutEvent;
  orderCancelled?: CancelEvent;
  /** The product list that the guest came from. */
  context?: string;
  pageViewed?: PageViewedEvent;
  accountCreated?: AccountCreatedEvent;
  accountLogin?: AccountLoginEvent;
  accountUpdated?: AccountUpdatedEvent;
  locationSearched?: LocationSearchedEvent;
  storeViewed?: StoreViewedEvent;
  genericTrackingEvent?: GenericEvent;
  cartViewed?: CartViewedEvent;
  menuViewed?: MenuViewedEvent;
  discountAdded?: DiscountAddedEvent;
  startOrder?: StartOrderEvent;
  /** The referral that brought the guest. */
  rwgToken?: string;
}
