/*
 * Lets subscribers follow the events that `EventStateActions` reports. The observables are created
 * together with the service and read one field of the `eventState` slice by its name.
 */
import { inject, Injectable } from '@angular/core';
import { Observable, of } from 'rxjs';
import { StoreHandle } from '../root-state';
import type { EventState } from './event-state';

/** One observable per field. It emits the current value on subscription, then every new one. */
@Injectable({ providedIn: 'root' })
export class EventStateSelectors {
  /**
   * Has to stay above the observables. Fields are initialized from top to bottom, and `field`
   * reads `this.store` as soon as it's called.
   */
  private readonly store = inject(StoreHandle);

  readonly addedToBasket = this.field('addedToBasket');
  readonly removedFromBasket = this.field('removedFromBasket');
  readonly productClicked = this.field('productClicked');
  readonly productImpressions = this.field('productImpressions');
  readonly productViewed = this.field('productViewed');
  readonly checkoutClicked = this.field('checkoutClicked');
  readonly checkout = this.field('checkout');
  readonly orderCancelled = this.field('orderCancelled');
  readonly context = this.field('context');
  readonly pageViewed = this.field('pageViewed');
  readonly accountCreated = this.field('accountCreated');
  readonly accountLogin = this.field('accountLogin');
  readonly accountUpdated = this.field('accountUpdated');
  readonly locationSearched = this.field('locationSearched');
  readonly storeViewed = this.field('storeViewed');
  readonly genericTrackingEvent = this.field('genericTrackingEvent');
  readonly cartViewed = this.field('cartViewed');
  readonly menuViewed = this.field('menuViewed');
  readonly discountAdded = this.field('discountAdded');
  readonly startOrder = this.field('startOrder');
  readonly rwgToken = this.field('rwgToken');
  readonly confirmation = of(undefined);

  /**
   * Gives access to the whole store, not just to the event slice.
   */
  getStore(): StoreHandle {
    return this.store;
  }

  /**
   * The type parameter ties the result to the name: `field('context')` is an observable of `string
   * | undefined`. Subscribers have to expect undefined, because the slice starts empty.
   */
  private field<Field extends keyof EventState>(name: Field): Observable<EventState[Field]> {
    return this.store.select(({ eventState }) => eventState[name]);
  }
}
