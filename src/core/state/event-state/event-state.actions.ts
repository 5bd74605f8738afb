import { inject, Injectable } from '@angular/core';
import { StoreHandle } from '../root-state';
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
import { events } from './event-state.reducer';

/** Tells the analytics what happened: a method for each kind of event. */
@Injectable({ providedIn: 'root' })
export class EventStateActions {
  private readonly store = inject(StoreHandle);

  addedToBasket(event: AddedToBasketEvent[]): void {
    this.store.dispatch(events.addedToBasket(event));
  }

  removedFromBasket(event: RemovedFromBasketEvent[]): void {
    this.store.dispatch(events.removedFromBasket(event));
  }

  productClicked(event: ProductClickedEvent): void {
    this.store.dispatch(events.productClicked(event));
  }

  productImpression(event: ProductImpressionEvent[]): void {
    this.store.dispatch(events.productImpression(event));
  }

  productViewed(event: ProductViewedEvent): void {
    this.store.dispatch(events.productViewed(event));
  }

  checkoutClicked(event: CheckoutClickedEvent): void {
    this.store.dispatch(events.checkoutClicked(event));
  }

  checkout(event: CheckoutEvent): void {
    this.store.dispatch(events.checkout(event));
  }

  cancel(event: CancelEvent): void {
    this.store.dispatch(events.cancel(event));
  }

  /** Notes the list from which the guest opens a product. */
  context(list?: string | null): void {
    this.store.dispatch(events.context(list));
  }

  pageViewed(event: PageViewedEvent): void {
    this.store.dispatch(events.pageViewed(event));
  }

  accountCreated(event: AccountCreatedEvent): void {
    this.store.dispatch(events.accountCreated(event));
  }

  accountLogin(event: AccountLoginEvent): void {
    this.store.dispatch(events.accountLogin(event));
  }

  accountUpdated(event: AccountUpdatedEvent): void {
    this.store.dispatch(events.accountUpdated(event));
  }

  locationSearched(event: LocationSearchedEvent): void {
    this.store.dispatch(events.locationSearched(event));
  }

  storeViewed(event: StoreViewedEvent): void {
    this.store.dispatch(events.storeViewed(event));
  }

  genericEvent(event: GenericEvent): void {
    this.store.dispatch(events.genericEvent(event));
  }

  cartViewed(event: CartViewedEvent): void {
    this.store.dispatch(events.cartViewed(event));
  }

  menuViewed(event: MenuViewedEvent): void {
    this.store.dispatch(events.menuViewed(event));
  }

  discountAdded(event: DiscountAddedEvent): void {
    this.store.dispatch(events.discountAdded(event));
  }

  startOrder(event: StartOrderEvent): void {
    this.store.dispatch(events.startOrder(event));
  }

  setRWGToken(token?: string | null): void {
    this.store.dispatch(events.setRWGToken(token));
  }
}
