/*
 * Turns an event into Segment calls and hands them to the client together with the write key and
 * the user. The key is chosen once, while the service is created, and an empty key makes
 * initProvider resolve to false, so TrackingEventService then never calls report.
 */
import { inject, Injectable } from '@angular/core';
import type { AnalyticsEvent } from '../../core/analytics/analytics-event';
import { ENVIRONMENT } from '../../core/config/environment';
import { NativeDevice } from '../../core/device/native-device';
import { SignalsService } from '../../core/signals/signals.service';
import type { AnalyticsProvider } from '../analytics-provider';
import { build } from '../event-builder';
import { SegmentClient } from './segment-client';
import { segmentEventBuilder } from './segment-event-builder';

/** Sends events to Segment. */
@Injectable({ providedIn: 'root' })
export class SegmentProvider implements AnalyticsProvider {
  private readonly client = inject(SegmentClient);
  private readonly builder = segmentEventBuilder(inject(SignalsService));
  private readonly writeKey = this.getSegmentWriteKey();

  async initProvider(): Promise<boolean> {
    return this.writeKey !== '';
  }

  report(event: AnalyticsEvent): void {
    const calls = build(this.builder, event);
    // The user comes from the state that the event carries, not from the store at the time of
    // sending.
    const user = event.state.appState.authentication;
    if (calls?.length) void this.client.send(this.writeKey, calls, user);
  }

  /**
   * Calls inject(), so it has to run during construction, as it does from the initializer of
   * writeKey.
   */
  private getSegmentWriteKey(): string {
    const { segmentAndroidWriteKey, segmentiOSWriteKey, segmentWebWriteKey } = inject(ENVIRONMENT);
    const { platformName } = inject(NativeDevice);
    if (platformName === 'android') return segmentAndroidWriteKey;
    return platformName === 'ios' ? segmentiOSWriteKey : segmentWebWriteKey;
  }
}
