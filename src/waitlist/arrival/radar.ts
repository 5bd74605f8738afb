import { InjectionToken } from '@angular/core';
import { PluginListenerHandle, registerPlugin } from '@capacitor/core';
import { translate } from '../../core/texts/translate';

export interface TripEvent {
  type: string;
}

/** The calls of the Radar plug-in that we use. */
export interface RadarPlugin {
  initialize(options: { publishableKey: string }): Promise<void>;
  setForegroundServiceOptions(options: { options: object }): Promise<void>;
  /** Also resolves if the trip didn't start, with another status than "SUCCESS". */
  startTrip(options: {
    options: { tripOptions: object; trackingOptions: object };
  }): Promise<{ status: string }>;
  completeTrip(): Promise<object>;
  cancelTrip(): Promise<object>;
  startTrackingContinuous(): Promise<void>;
  stopTracking(): Promise<void>;
  addListener(
    name: 'events',
    listener: (batch: { events: TripEvent[] }) => void,
  ): Promise<PluginListenerHandle>;
  addListener(
    name: 'location',
    listener: (update: { user?: { trip?: object } }) => void,
  ): Promise<PluginListenerHandle>;
  addListener(name: 'error', listener: (failure: object) => void): Promise<PluginListenerHandle>;
}

const plugin = registerPlugin<RadarPlugin>('Radar');

/**
 * Wrapped in an object, because Angular calls `ngOnDestroy` on provided values and the plug-in
 * proxy would forward that as a native call.
 */
export const RADAR = new InjectionToken('RADAR', {
  providedIn: 'root',
  factory: () => ({ plugin }),
});

/** Times in seconds, distances in meters. */
export const trackingOptions = {
  desiredStoppedUpdateInterval: 30,
  fastestStoppedUpdateInterval: 30,
  desiredMovingUpdateInterval: 30,
  fastestMovingUpdateInterval: 30,
  desiredSyncInterval: 20,
  desiredAccuracy: 'high',
  stopDuration: 43200,
  stopDistance: 0,
  replay: 'none',
  sync: 'all',
  showBlueBar: true,
  syncGeofences: false,
  syncGeofencesLimit: 0,
  beacons: false,
  foregroundServiceEnabled: true,
  movingGeofenceRadius: 0,
  stoppedGeofenceRadius: 0,
  useMovingGeofence: false,
  useStoppedGeofence: false,
};

/** The notification that Android requires while an app tracks the location. */
export const trackingNotice = {
  text: translate('Waitlist.tracking.text'),
  title: translate('Waitlist.tracking.title'),
  updatesOnly: false,
  importance: 2,
  activity: 'com.mornvale.ordering.MainActivity',
};
