/*
 * Turns the app's analytics events into Google events and hands them to a transport. An incoming
 * event is first split into one or more events, then each part goes through the builder, and parts
 * that it doesn't convert are dropped. The builder is empty until `initProvider()` has created it,
 * so that call has to finish before events are reported.
 */
import type { AnalyticsEvent } from '../../core/analytics/analytics-event';
import { BasketOrigin } from '../../core/basket/basket-origin';
import { AddedToBasketEvent, GenericEvent } from '../../core/state/event-state/event-payloads';
import type { RootState } from '../../core/state/root-state';
import { clock } from '../../core/time/clock';
import type { User } from '../../core/user/user';
import type { AnalyticsProvider } from '../analytics-provider';
import { build, EventBuilder } from '../event-builder';
import type { GoogleEvent } from './google-event';

/** Sends events to Google, through the Tag Manager or Firebase. */
export interface GoogleTransport {
  initProvider(): Promise<boolean>;
  logEvent(event: GoogleEvent, user: User | undefined): void;
}

/** Converts events with a builder and sends them to Google Analytics. */
export class GoogleAnalyticsProvider implements AnalyticsProvider {
  private builder: EventBuilder<GoogleEvent> = {};

  constructor(
    private readonly transport: GoogleTransport,
    private readonly createBuilder: () =>
      EventBuilder<GoogleEvent> | Promise<EventBuilder<GoogleEvent>>,
  ) {}

  async initProvider(): Promise<boolean> {
    // Waits for the builder before the transport starts. If creating it fails, the promise rejects
    // and the transport isn't initialized.
    this.builder = await this.createBuilder();
    return this.transport.initProvider();
  }

  report(event: AnalyticsEvent): void {
    for (const part of splitEvent(event)) {
      const converted = build(this.builder, part);
      // The user comes from the state stored with the event, not from the current state of the
      // store.
      if (converted) this.transport.logEvent(converted, part.state.appState.authentication);
    }
  }
}

/** Adds separate events for each opt-in and for the products of a reorder. */
function splitEvent(event: AnalyticsEvent): AnalyticsEvent[] {
  const { name, details, state } = event;
  if (name === 'accountCreated') {
    // With a loyalty id and both opt-ins, the order is loyalty, email, push and then the sign-up
    // itself.
    const joinsLoyalty = !!details.profile?.loyaltyId;
    const joined = joinsLoyalty ? [optIn('loyalty', 'signup', state)] : [];
    return [...joined, ...optIns(details.profile, 'signup', state), event];
  }
  if (name === 'accountUpdated') return [...optIns(details.profile, 'profile', state), event];
  if (name !== 'startOrder') return [event];

  const { order, origin } = details;
  if (origin !== BasketOrigin.REORDER && origin !== BasketOrigin.FAVORITE) return [event];
  // An order without products still gives an `addedToBasket` event, with an empty list.
  const added = (order?.products ?? []).map(
    (line) =>
      new AddedToBasketEvent({
        categoryProduct: line.categoryProduct,
        basketProduct: line,
        addMethod: origin,
      }),
  );
  return [event, { name: 'addedToBasket', details: added, state }];
}

function optIns(
  profile: Partial<User> | undefined,
  place: string,
  state: RootState,
): AnalyticsEvent[] {
  return [
    ...(profile?.emailOptIn ? [optIn('email', place, state)] : []),
    ...(profile?.pushOptIn ? [optIn('push', place, state)] : []),
  ];
}

function optIn(kind: string, optin_location: string, state: RootState): AnalyticsEvent {
  // The day in UTC as YYYY-MM-DD, which can differ from the guest's local day around midnight.
  const optin_date = new Date(clock.now()).toISOString().slice(0, 10);
  const details = new GenericEvent({
    event_name: `optin_${kind}`,
    params: { optin_date, optin_location },
  });
  return { name: 'genericTrackingEvent', details, state };
}
