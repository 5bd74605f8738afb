/*
 * Gives the app a typed way to write analytics events into the store. A method wraps its argument
 * in the matching action from `events` and dispatches it; the reducer puts the payload into one
 * field of `EventState`, and `EventStateSelectors` passes it on to subscribers. The parameter
 * types are looked up in `EventState`, so a changed field type applies here at once. A new event
 * replaces the last one of its kind, so the state keeps no history.
 */
import { inject, Injectable } from '@angular/core';
import { StoreHandle } from '../root-state';
import type { EventState } from './event-state';
import { events } from './event-state.reducer';

/**
 * Reports events to analytics, with one method per kind. Reporting the same object twice counts
 * once.
 */
@Injectable({ providedIn: 'root' })
export class EventStateActions {
  private readonly store = inject(StoreHandle);

  /**
   * Takes a list, and the next report replaces it instead of extending it. Products that were
   * added together therefore belong in one call.
   */
  addedToBasket(added: EventState['addedToBasket']): void {
    this.store.dispatch(events.addedToBasket(added));
  }

  removedFromBasket(removed: EventState['removedFromBasket']): void {
    this.store.dispatch(events.removedFromBasket(removed));
  }

  productClicked(event: EventState['productClicked']): void {
    this.store.dispatch(events.productClicked(event));
  }

  /**
   * Takes a list, unlike `productClicked`, and fills the field with the plural name,
   * `productImpressions`.
   */
  productImpression(shown: EventState['productImpressions']): void {
    this.store.dispatch(events.productImpression(shown));
  }

  productViewed(event: EventState['productViewed']): void {
    this.store.dispatch(events.productViewed(event));
  }

  checkoutClicked(event: EventState['checkoutClicked']): void {
    this.store.dispatch(events.checkoutClicked(event));
  }

  checkout(event: EventState['checkout']): void {
    this.store.dispatch(events.checkout(event));
  }

  /**
   * The field for this action is `orderCancelled`, so subscribers have to look for it under that
   * name.
   */
  cancel(event: EventState['orderCancelled']): void {
    this.store.dispatch(events.cancel(event));
  }

  /** Saves the name of the list from which the guest opens a product. */
  context(list: EventState['context']): void {
    this.store.dispatch(events.context(list));
  }

  pageViewed(event: EventState['pageViewed']): void {
    this.store.dispatch(events.pageViewed(event));
  }

  accountCreated(event: EventState['accountCreated']): void {
    this.store.dispatch(events.accountCreated(event));
  }

  accountLogin(event: EventState['accountLogin']): void {
    this.store.dispatch(events.accountLogin(event));
  }

  accountUpdated(event: EventState['accountUpdated']): void {
    this.store.dispatch(events.accountUpdated(event));
  }

  locationSearched(event: EventState['locationSearched']): void {
    this.store.dispatch(events.locationSearched(event));
  }

  storeViewed(event: EventState['storeViewed']): void {
    this.store.dispatch(events.storeViewed(event));
  }

  /**
   * Fills `genericTrackingEvent`. All generic events share this field, whatever their
   * `event_name`.
   */
  genericEvent(event: EventState['genericTrackingEvent']): void {
    this.store.dispatch(events.genericEvent(event));
  }

  cartViewed(event: EventState['cartViewed']): void {
    this.store.dispatch(events.cartViewed(event));
  }

  menuViewed(event: EventState['menuViewed']): void {
    this.store.dispatch(events.menuViewed(event));
  }

  discountAdded(event: EventState['discountAdded']): void {
    this.store.dispatch(events.discountAdded(event));
  }

  startOrder(event: EventState['startOrder']): void {
    this.store.dispatch(events.startOrder(event));
  }

  /**
   * The token may be left out, unlike the arguments of the other methods.
   */
  setRWGToken(token?: EventState['rwgToken']): void {
    this.store.dispatch(events.setRWGToken(token));
  }
}
