import type { AnalyticsEvent } from '../core/analytics/analytics-event';

/** A place to which the analytics go. */
export interface AnalyticsProvider {
  /** Answers whether it can send; one that cannot hears nothing. */
  initProvider(): Promise<boolean>;
  report(event: AnalyticsEvent): void;
}
