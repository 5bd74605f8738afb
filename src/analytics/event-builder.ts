import type { AnalyticsEvent, AnalyticsEvents } from '../core/analytics/analytics-event';
import type { RootState } from '../core/state/root-state';

/**
 * Converts events for one provider: a function for each event name. Events without a function, or
 * for which it returns null, aren't sent.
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
