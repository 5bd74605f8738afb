/*
 * Turns an arrival detected by Radar into a check-in, and asks for a trip while a party waits.
 * `start` connects two flows: arrivals lead to `checkIn`, while the saved party and returns to the
 * app lead to `PartyActions`. Both depend on the party in the store, which `checkIn` reads before
 * and after its request because it can change in between. If the request fails, the guest is told
 * to check in with the host.
 */
import { inject, Injectable } from '@angular/core';
import { Platform } from '@ionic/angular/platform';
import { distinctUntilChanged, EMPTY, map, startWith, switchMap } from 'rxjs';
import { LoggerService } from '../../core/logger/logger.service';
import { StoreHandle } from '../../core/state/root-state';
import { translate } from '../../core/texts/translate';
import {
  isListed,
  isWaiting,
  WaitlistParty,
  WaitlistStatus,
} from '../../core/waitlist/waitlist-party';
import { LocalNotificationService } from '../../shared/notifications/local-notification.service';
import { LocalAppStateActions } from '../../shared/state/local-app-state-actions';
import { PartyActions } from '../party-actions';
import { WaitlistEvents } from '../waitlist-events';
import { WaitlistService } from '../waitlist.service';
import { arrivalNotification, RadarTripService } from './radar-trip.service';

const logger = new LoggerService('ArrivalCheckIn');

/** Tracks the guest on the way to the restaurant, and checks in the party on arrival. */
@Injectable({ providedIn: 'root' })
export class ArrivalCheckIn {
  private readonly store = inject(StoreHandle);
  private readonly platform = inject(Platform);
  private readonly waitlistService = inject(WaitlistService);
  private readonly partyActions = inject(PartyActions);
  private readonly events = inject(WaitlistEvents);
  private readonly trips = inject(RadarTripService);
  private readonly notifications = inject(LocalNotificationService);
  private readonly localAppStateActions = inject(LocalAppStateActions);

  /**
   * Call once, when the app starts. Tracking also begins if the guest allows it later in the
   * phone's settings.
   */
  async start(): Promise<void> {
    // Subscribed before the trips start, because the subject behind `arrival` doesn't replay an
    // arrival to late subscribers.
    this.trips.arrival.subscribe(() => void this.checkIn());
    await this.trips.start().catch((failure) => logger.error('no arrivals: ', failure));
    // Comes after the wait for `trips.start`, which cancels the trip of an earlier run and could
    // otherwise end a new one. A move from place 4 to 3 yields the same id again and is dropped,
    // while a party that no longer waits yields false, which ends listening for returns to the
    // app.
    this.store
      .select(({ localAppState }) => localAppState.waitlistDetails)
      .pipe(
        map((party) => isListed(party) && isWaiting(party) && party.id),
        distinctUntilChanged(),
        switchMap((id) => (id ? this.platform.resume.pipe(startWith(undefined)) : EMPTY)),
      )
      .subscribe(() => {
        // Caught here, so that a failed attempt is logged and the next return to the app can try
        // again.
        this.partyActions
          .checkInOnArrival()
          .catch((failure) => logger.error('not followed: ', failure));
      });
  }

  private async checkIn(): Promise<void> {
    const { party } = this;
    if (!isListed(party) || party.status !== WaitlistStatus.Waiting) return;
    const notification = {
      header: translate('Waitlist.have_arrived'),
      actionTypeId: arrivalNotification,
    };
    try {
      const { status } = await this.waitlistService.updateWaitlist(party.id, {
        status: WaitlistStatus.CheckedIn,
      });
      // Read again, because during the request the guest may have left the list or joined with
      // another party.
      const { party: current } = this;
      if (!isListed(current) || current.id !== party.id) return;
      // A second arrival event or the status poll may have been faster.
      if (isWaiting(current)) {
        // Take only the status, because the response still has the contact details of a user who
        // has logged out.
        const checkedIn = { ...current, status };
        this.localAppStateActions.setWaitlistDetails(checkedIn);
        void this.events.reportCheckIn(checkedIn, 'auto');
      }
      // Also runs if another update was faster, so the message doesn't depend on which one came
      // first.
      await this.notifications.notifyInBackground({
        ...notification,
        message: translate('Waitlist.checked_in_by_app'),
      });
    } catch (failure) {
      logger.error('not checked in: ', failure);
      // With `hasArrived` set, returning to the app doesn't start another trip, since there is no
      // arrival left to detect.
      this.trips.requireHostCheckIn(party, { hasArrived: true });
      const message = translate('Waitlist.check_in_with_host');
      await this.notifications.sendCustomNotification({ ...notification, message });
    }
  }

  private get party(): WaitlistParty | undefined {
    return this.store.getValue().localAppState.waitlistDetails;
  }
}
