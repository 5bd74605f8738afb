/*
 * Starts the analytics providers and passes raised events on to them. Each provider gets its own
 * listener, which chains events to the start-up promise of that provider, so none waits for
 * another. The listeners exist before the queue starts forwarding.
 */
import { inject, Injectable } from '@angular/core';
import type { AnalyticsEvent } from '../core/analytics/analytics-event';
import { AnalyticsEventQueue } from '../core/analytics/analytics-event-queue';
import { ENVIRONMENT } from '../core/config/environment';
import { LoggerService } from '../core/logger/logger.service';
import type { AnalyticsProvider } from './analytics-provider';
import { GoogleProviders } from './google/google-providers';
import { RwgReferral } from './rwg-referral';
import { SegmentProvider } from './segment/segment.provider';

/**
 * Sends each event to all analytics providers. A slow or failing provider doesn't affect the
 * others.
 */
@Injectable({ providedIn: 'root' })
export class TrackingEventService {
  private readonly environment = inject(ENVIRONMENT);
  private readonly raisedEvents = inject(AnalyticsEventQueue);
  private readonly rwgReferral = inject(RwgReferral);
  private readonly analyticProviders: AnalyticsProvider[] = [
    ...inject(GoogleProviders).list,
    inject(SegmentProvider),
  ];
  private readonly logger = new LoggerService('TrackingEventService');

  init(): void {
    const listeners = this.analyticProviders.map((provider) => this.listenerFor(provider));
    if (this.environment.canTrackRWGToken) this.rwgReferral.start();
    this.raisedEvents.forwardTo((event) => {
      // The referral sees an event before the providers do.
      if (this.environment.canTrackRWGToken) this.rwgReferral.handleEvent(event);
      for (const listener of listeners) listener(event);
    });
  }

  /** Returns a function that reports events to the provider, in order, once it is ready. */
  private listenerFor(provider: AnalyticsProvider): (event: AnalyticsEvent) => void {
    const logFailure = (failure: unknown) => this.logger.error('a provider fails: ', failure);
    // A failed start counts as "not ready". It is logged once here, and later events are then
    // skipped without another entry.
    const ready = provider.initProvider().catch((failure) => {
      logFailure(failure);
      return false;
    });
    return (event) => {
      // Callbacks on one promise run in the order they were added, which keeps the events in
      // order. An error in report is logged and doesn't stop the next event.
      ready.then((isReady) => isReady && provider.report(event)).catch(logFailure);
    };
  }
}
