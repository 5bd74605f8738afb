import { inject, Injectable } from '@angular/core';
import { pairwise } from 'rxjs';
import { RootState, StoreHandle } from '../state/root-state';
import type { AnalyticsEvent } from './analytics-event';

/**
 * Queues analytics events until the analytics code is loaded, then passes on each one once, in
 * order.
 */
@Injectable({ providedIn: 'root' })
export class AnalyticsEventQueue {
  private readonly queued: AnalyticsEvent[] = [];
  private deliver = (event: AnalyticsEvent): void => void this.queued.push(event);

  private readonly states = inject(StoreHandle)
    .select((state) => state)
    .pipe(pairwise())
    .subscribe(([before, state]) => {
      const event = eventBetween(before, state);
      if (event) this.deliver(event);
    });

  /** Sends the queued events to the listener, then all new ones. */
  forwardTo(listener: (event: AnalyticsEvent) => void): void {
    for (let event = this.queued.shift(); event; event = this.queued.shift()) listener(event);
    this.deliver = listener;
  }

  /** Drops the queue, if analytics won't be loaded. */
  stop(): void {
    this.states.unsubscribe();
    this.queued.length = 0;
  }
}

/** Finds the event that an action reported by comparing the states before and after it. */
function eventBetween(before: RootState, state: RootState): AnalyticsEvent | undefined {
  const { trackingEvent } = state.localAppState;
  if (trackingEvent && trackingEvent !== before.localAppState.trackingEvent) {
    const { type: name, details } = trackingEvent;
    return { name, details, state } as AnalyticsEvent;
  }
  if (state.eventState === before.eventState) return undefined;
  const [name, details] =
    Object.entries(state.eventState).find(
      ([field, value]) => value !== before.eventState[field as keyof typeof before.eventState],
    ) ?? [];
  return details ? ({ name, details, state } as AnalyticsEvent) : undefined;
}
