import type { EventState } from '../state/event-state/event-state';
import type { TrackingDetails } from '../state/local-app-state/tracking-details';
import type { RootState } from '../state/root-state';

/** What the features report with `EventStateActions`; the other fields are no events. */
export type StandardEvents = Required<Omit<EventState, 'context' | 'rwgToken'>>;

/** All that the analytics can hear of, by the name that it has in the state. */
export type AnalyticsEvents = StandardEvents & TrackingDetails;

/** One event, with the state right after it. */
export type AnalyticsEvent = {
  [Name in keyof AnalyticsEvents]: {
    name: Name;
    details: AnalyticsEvents[Name];
    state: RootState;
  };
}[keyof AnalyticsEvents];
