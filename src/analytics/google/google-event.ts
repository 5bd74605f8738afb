import type { StandardEvents } from '../../core/analytics/analytics-event';
import type { EventBuilder } from '../event-builder';

export type Parameters = Record<string, unknown>;

/** An event as the builders for Google write it; each destination puts it into its own form. */
export interface GoogleEvent {
  name?: string;
  params: Parameters;
  ecommerce?: Parameters & { items?: Parameters[] };
}

export type StandardEventBuilder = EventBuilder<GoogleEvent, keyof StandardEvents>;
