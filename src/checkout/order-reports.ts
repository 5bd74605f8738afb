/*
 * Reports one order as a series of analytics events. Payment info, checkout and the campaign event
 * are sent on each call, and the card events only if a new card paid. The products come from the
 * basket passed in, but the order's details come from the store, so the order should be stored
 * before the call.
 */
import { inject, Injectable } from '@angular/core';
import { CampaignEvents } from '../api/store-actions/campaign-events';
import type { Basket } from '../core/basket/basket';
import { CheckoutEvent, GenericEvent, linesOf } from '../core/state/event-state/event-payloads';
import { EventStateActions } from '../core/state/event-state/event-state.actions';
import { TrackingEventType } from '../core/state/local-app-state/tracking-event-type';
import { StoreHandle } from '../core/state/root-state';
import { LocalAppStateActions } from '../shared/state/local-app-state-actions';

/** Reports orders and their payment methods to analytics. */
@Injectable({ providedIn: 'root' })
export class OrderReports {
  private readonly store = inject(StoreHandle);
  private readonly localAppStateActions = inject(LocalAppStateActions);
  private readonly eventStateActions = inject(EventStateActions);
  private readonly campaignEvents = inject(CampaignEvents);

  /** `cardEntry` is the provider of the card fields, if a new card paid. */
  reportOrder(basket: Basket, paymentType?: string, cardEntry?: string): void {
    this.localAppStateActions.setTrackingEvent({
      type: TrackingEventType.AddPaymentInfo,
      details: { basket, payment_type: paymentType },
    });
    // Read once, so the checkout event and the check for a saved card use the same order.
    const { lastSessionOrder } = this.store.getValue().appState;
    const products = linesOf(basket);
    // Turns a null restaurant into undefined.
    const location = basket.restaurant ?? undefined;
    this.eventStateActions.checkout(
      new CheckoutEvent({ location, lastSessionOrder, products, paymentType }),
    );
    this.campaignEvents.report('deeplink_purchase');

    // An order found after a lost response is reported with the basket alone, so it ends here.
    if (!cardEntry) return;
    this.eventStateActions.genericEvent(
      new GenericEvent({
        event: 'event',
        category: 'Checkout',
        action: 'Success',
        label: cardEntry,
      }),
    );
    // One billing account marked to be saved is enough. Without an order or payment data the
    // condition is undefined, and nothing is sent.
    if (lastSessionOrder?.paymentData?.billingaccounts.some(({ saveonfile }) => saveonfile)) {
      this.eventStateActions.genericEvent(
        new GenericEvent({
          event_name: 'save_payment_info',
          params: { payment_type: paymentType },
        }),
      );
    }
  }
}
