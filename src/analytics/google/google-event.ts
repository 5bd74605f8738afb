import type { StandardEvents } from '../../core/analytics/analytics-event';
import type { EventBuilder } from '../event-builder';

export type Parameters = Record<string, unknown>;

/** An event for Google Analytics, which each transport converts to its own format. */
export interface GoogleEvent {
  name?: string;
  params: Parameters;
  ecommerce?: Parameters & { items?: Parameters[] };
}

export type StandardEventBuilder = EventBuilder<GoogleEvent, keyof StandardEvents>;
