import type { AnalyticsEvent } from '../core/analytics/analytics-event';

/** A service that receives analytics events. */
export interface AnalyticsProvider {
  /** Resolves to whether the provider is configured. Otherwise, it gets no events. */
  initProvider(): Promise<boolean>;
  report(event: AnalyticsEvent): void;
}
