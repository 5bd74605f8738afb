import { inject, Injectable } from '@angular/core';
import { EventStateActions } from '../../core/state/event-state/event-state.actions';
import { GenericEvent } from '../../core/state/event-state/event-payloads';
import { readStored } from '../../core/browser-storage';

/** Reports sign-ups and purchases to analytics if the visit began with a campaign's link. */
@Injectable({ providedIn: 'root' })
export class CampaignEvents {
  private readonly eventStateActions = inject(EventStateActions);

  report(event_name: 'deeplink_sign_up' | 'deeplink_purchase'): void {
    const stored = readStored('sessionStorage', 'campaignAnalyticsData');
    if (!stored) return;
    try {
      const params = JSON.parse(stored);
      this.eventStateActions.genericEvent(new GenericEvent({ event_name, params }));
    } catch {
      // Ignore damaged data: the guest can't do anything about it.
    }
  }
}
