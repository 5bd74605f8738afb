/*
 * Sends the events bound to an element when it is clicked, whether the template passes one or a
 * list.
 */
import { Directive, inject, input } from '@angular/core';
import { EventStateActions } from '../../core/state/event-state/event-state.actions';
import { GenericEvent } from '../../core/state/event-state/event-payloads';

type EventData = Partial<GenericEvent> | null | undefined;

/** Reports a click to the analytics: `<a [ga4Event]="{ event_name: 'nav_click' }">`. */
@Directive({ selector: '[ga4Event]', host: { '(click)': 'send()' } })
export class Ga4EventDirective {
  private readonly eventStateActions = inject(EventStateActions);

  readonly ga4Event = input<EventData | EventData[]>();
  readonly eventData = input<EventData | EventData[]>();

  protected send(): void {
    // `eventData` wins if both inputs are set. Wrapping the value and flattening it by one level
    // gives a single event and a list of one the same single round.
    for (const event of [this.eventData() ?? this.ga4Event()].flat()) {
      // Skips empty entries, so a template can bind an event that doesn't exist yet.
      if (!event) continue;
      this.eventStateActions.genericEvent(
        event instanceof GenericEvent ? event : new GenericEvent(event),
      );
    }
  }
}
