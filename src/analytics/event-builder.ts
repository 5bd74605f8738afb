import type { AnalyticsEvent, AnalyticsEvents } from '../core/analytics/analytics-event';
import type { RootState } from '../core/state/root-state';

/**
 * What one destination is told of each event: a table of functions that write new records out of what
 * happened and of the state. An event without an entry, or with nothing to tell, is left out.
 */
export type EventBuilder<Payload, Name extends keyof AnalyticsEvents = keyof AnalyticsEvents> = {
  [Event in Name]?: (details: AnalyticsEvents[Event], state: RootState) => Payload | null;
};

export function build<Payload>(
  builder: EventBuilder<Payload>,
  { name, details, state }: AnalyticsEvent,
): Payload | null | undefined {
  const write = builder[name] as
    ((details: unknown, state: RootState) => Payload | null) | undefined;
  return write?.(details, state);
}
