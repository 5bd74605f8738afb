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

/** The last analytics event of each kind, and two values that events refer to. */
export interface EventState {
  addedToBasket?: AddedToBasketEvent[];
  removedFromBasket?: RemovedFromBasketEvent[];
  productClicked?: ProductClickedEvent;
  productImpressions?: ProductImpressionEvent[];
  productViewed?: ProductViewedEvent;
  checkoutClicked?: CheckoutClickedEvent;
  checkout?: CheckoutEvent;
  orderCancelled?: CancelEvent;
  /** The product list from which the guest opened a product. */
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
  /** The token of the referral link that the guest followed. */
  rwgToken?: string;
}
