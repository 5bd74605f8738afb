import type { EventState } from '../state/event-state/event-state';
import type { TrackingDetails } from '../state/local-app-state/tracking-details';
import type { RootState } from '../state/root-state';

/** Events reported through `EventStateActions`. The omitted fields aren't events. */
export type StandardEvents = Required<Omit<EventState, 'context' | 'rwgToken'>>;

/** All analytics events by their names in the state. */
export type AnalyticsEvents = StandardEvents & TrackingDetails;

/** An event and the state right after it. */
export type AnalyticsEvent = {
  [Name in keyof AnalyticsEvents]: {
    name: Name;
    details: AnalyticsEvents[Name];
    state: RootState;
  };
}[keyof AnalyticsEvents];
