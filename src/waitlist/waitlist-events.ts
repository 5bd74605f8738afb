/*
 * Builds the analytics events of the party and puts them into the local app state as the tracking
 * event. Each report combines the common description of the party with details of its own. Reports
 * that include the location mode first wait for the phone's answer, so their event is set later
 * than the call.
 */
import { inject, Injectable } from '@angular/core';
import {
  TrackingEvent,
  TrackingEventType,
} from '../core/state/local-app-state/tracking-event-type';
import { StoreHandle } from '../core/state/root-state';
import type { ListedParty } from '../core/waitlist/waitlist-party';
import { DeviceService } from '../shared/device/device.service';
import { LocalAppStateActions } from '../shared/state/local-app-state-actions';
import { requestsOf } from './special-requests';

/** How the party was checked in: by the app on arrival ("auto") or the host ("manual"). */
export type CheckInMode = 'auto' | 'manual';

/** Sends analytics events about the party. */
@Injectable({ providedIn: 'root' })
export class WaitlistEvents {
  private readonly store = inject(StoreHandle);
  private readonly device = inject(DeviceService);
  private readonly localAppStateActions = inject(LocalAppStateActions);

  async reportJoin(party: ListedParty): Promise<void> {
    // The caller passes the party in, so the event describes it as it was, even if the state drops
    // it during the wait.
    const details = { ...(await this.locationMode()), ...this.describe(party) };
    this.send({ type: TrackingEventType.WaitlistJoin, details });
  }

  async reportRemoval(party: ListedParty): Promise<void> {
    const details = { ...(await this.locationMode()), ...this.describe(party) };
    this.send({ type: TrackingEventType.WaitlistRemove, details });
  }

  async reportCheckIn(party: ListedParty, checkin_mode: CheckInMode): Promise<void> {
    const details = { checkin_mode, ...(await this.locationMode()), ...this.describe(party) };
    this.send({ type: TrackingEventType.WaitlistCheckedIn, details });
  }

  reportEdit(party: ListedParty): void {
    // Needs nothing from the phone, so the event is set before this method returns.
    const details = {
      store_location: party.location?.streetaddress,
      ...this.describe(party),
    };
    this.send({ type: TrackingEventType.WaitlistEdit, details });
  }

  reportAutoCheckIn(party: ListedParty): void {
    this.send({ type: TrackingEventType.WaitlistCheckInEnabled, details: this.describe(party) });
  }

  private send(event: TrackingEvent): void {
    this.localAppStateActions.setTrackingEvent(event);
  }

  private describe(party: ListedParty) {
    const { authentication } = this.store.getValue().appState;
    // Requests are reported by their own names, such as "highChair,patioSeating". Those that
    // guests can't choose are left out by requestsOf(), and a party without any gets null instead
    // of an empty string.
    return {
      phone: party.phone ?? '',
      email: party.email,
      store_name: party.location?.name,
      store_id: party.location?.extref,
      party_size: party.party_size,
      party_id: party.id,
      special_requests:
        requestsOf(party)
          .map(({ name }) => name)
          .join(',') || null,
      engage_merchant_id: party.location?.cuvel?.oloEngageMerchantId,
      user_type: authentication ? ('loggedIn' as const) : ('guest' as const),
    };
  }

  private async locationMode() {
    // If the permission can't be read, the event is still sent, with the mode "manual".
    const isKnown = await this.device.hasLocationPermission().catch(() => false);
    return { location_mode: isKnown ? ('Location enabled' as const) : ('manual' as const) };
  }
}
