import { inject, Injectable } from '@angular/core';
import { Subject } from 'rxjs';
import { ENVIRONMENT } from '../../core/config/environment';
import { LoggerService } from '../../core/logger/logger.service';
import { StoreHandle } from '../../core/state/root-state';
import { translate } from '../../core/texts/translate';
import type { ListedParty } from '../../core/waitlist/waitlist-party';
import { withTimeout } from '../../core/with-timeout';
import { LocalNotificationService } from '../../shared/notifications/local-notification.service';
import { LocalAppStateActions } from '../../shared/state/local-app-state-actions';
import { WaitlistEvents } from '../waitlist-events';
import { RADAR, trackingNotice, trackingOptions, TripEvent } from './radar';

/** The type of notifications that open the details of the party. */
export const arrivalNotification = 'checkInUser';

/** Adds a timeout, because some calls of the plug-in wait for Radar's server. */
const withRadarTimeout = <Result>(response: Promise<Result>) => withTimeout(10, response);

/** Tracks a guest on the way to the restaurant with Radar, to detect the arrival. */
@Injectable({ providedIn: 'root' })
export class RadarTripService {
  private readonly radar = inject(RADAR).plugin;
  private readonly store = inject(StoreHandle);
  private readonly environment = inject(ENVIRONMENT);
  private readonly localAppStateActions = inject(LocalAppStateActions);
  private readonly notifications = inject(LocalNotificationService);
  private readonly events = inject(WaitlistEvents);
  private readonly logger = new LoggerService('RadarTripService');
  private readonly arrivals = new Subject<void>();
  private startingFor?: string;
  /** The party whose trip was under way when the app was closed. */
  private readonly earlierPartyId = this.store.getValue().localAppState.activeTrip?.partyId;

  /** Emits when the guest has reached the restaurant. The trip has ended by then. */
  readonly arrival = this.arrivals.asObservable();

  /**
   * Call once, when the app starts. Cancels a trip from an earlier run, because its arrival may
   * have been missed while the app was closed.
   */
  async start(): Promise<void> {
    try {
      await this.radar.addListener('events', ({ events }) =>
        events.forEach((event) => this.handleEvent(event)),
      );
      await this.radar.addListener('location', ({ user }) => {
        if (!user?.trip) void this.radar.stopTracking();
      });
      await this.radar.addListener('error', (failure) => this.logger.error('Radar: ', failure));
      await withRadarTimeout(this.radar.initialize({ publishableKey: this.environment.radarKey }));
    } finally {
      await this.cancelTrip();
    }
  }

  /** Starts a trip for the party and cancels any other. */
  async startTrip(party: ListedParty): Promise<void> {
    if (this.isTracking(party)) return;
    this.startingFor = party.id;
    await this.cancelTrip();
    const tripOptions = {
      externalId: party.id,
      destinationGeofenceTag: 'store',
      destinationGeofenceExternalId: `${party.location?.extref}`,
      mode: 'car',
    };
    try {
      await withRadarTimeout(this.radar.setForegroundServiceOptions({ options: trackingNotice }));
      const options = { tripOptions, trackingOptions };
      const trip = await withRadarTimeout(this.radar.startTrip({ options }));
      if (trip.status !== 'SUCCESS') throw new Error(trip.status);
      this.localAppStateActions.setActiveTrip({ ...trip, partyId: party.id });
      const { waitlistDetails: current } = this.store.getValue().localAppState;
      // The guest may have left the waitlist meanwhile.
      if (current?.id !== party.id) return await this.cancelTrip();
      // An earlier attempt to start a trip failed.
      if (current.checksInWithHost) {
        this.localAppStateActions.setWaitlistDetails({ ...current, checksInWithHost: false });
      }
      if (party.id !== this.earlierPartyId) this.events.reportAutoCheckIn(party);
      await withRadarTimeout(this.radar.startTrackingContinuous());
    } catch (failure) {
      this.logger.error('startTrip error: ', failure);
      this.requireHostCheckIn(party);
      await this.stopTracking();
    } finally {
      this.startingFor = undefined;
    }
  }

  private isTracking({ id }: ListedParty): boolean {
    return [this.startingFor, this.store.getValue().localAppState.activeTrip?.partyId].includes(id);
  }

  /**
   * Marks the party, so the guest is told to check in with the host. Unless they have arrived, a
   * later trip can still check them in.
   */
  requireHostCheckIn({ id }: ListedParty, { hasArrived = false } = {}): void {
    const { waitlistDetails: party } = this.store.getValue().localAppState;
    if (party?.id !== id) return;
    this.localAppStateActions.setWaitlistDetails({ ...party, checksInWithHost: true, hasArrived });
  }

  completeTrip(): Promise<void> {
    return this.endTrip(() => this.radar.completeTrip());
  }

  cancelTrip(): Promise<void> {
    return this.endTrip(() => this.radar.cancelTrip());
  }

  /** Ends the trip and always stops tracking, even if ending it fails. */
  private async endTrip(end: () => Promise<unknown>): Promise<void> {
    if (!this.store.getValue().localAppState.activeTrip) return;
    this.localAppStateActions.setActiveTrip(null);
    await withRadarTimeout(end()).catch((failure) =>
      this.logger.error('the trip did not end: ', failure),
    );
    await this.stopTracking();
  }

  private async stopTracking(): Promise<void> {
    this.localAppStateActions.setActiveTrip(null);
    await withRadarTimeout(this.radar.stopTracking()).catch((failure) =>
      this.logger.error('still tracking: ', failure),
    );
  }

  private handleEvent({ type }: TripEvent): void {
    this.logger.log(type);
    if (type === 'user.arrived_at_trip_destination') {
      void this.completeTrip();
      this.arrivals.next();
    }
    if (type === 'user.arrived_at_wrong_trip_destination') {
      void this.notifications.sendCustomNotification({
        header: translate('Waitlist.notification_title'),
        message: translate('Waitlist.wrong_location'),
        actionTypeId: arrivalNotification,
      });
    }
  }
}
