import { InjectionToken } from '@angular/core';
import { PluginListenerHandle, registerPlugin } from '@capacitor/core';
import { translate } from '../../core/texts/translate';

export interface TripEvent {
  type: string;
}

/** What we ask of Radar's part of the phone app. */
export interface RadarPlugin {
  initialize(options: { publishableKey: string }): Promise<void>;
  setForegroundServiceOptions(options: { options: object }): Promise<void>;
  startTrip(options: {
    options: { tripOptions: object; trackingOptions: object };
  }): Promise<object>;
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

/** In a record: an injector ends what it has provided, and a plug-in takes any name for a call. */
export const RADAR = new InjectionToken('RADAR', {
  providedIn: 'root',
  factory: () => ({ plugin }),
});

/** In seconds and metres. */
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

/** What Android shows while an app follows the device's way. */
export const trackingNotice = {
  text: translate('Waitlist.tracking.text'),
  title: translate('Waitlist.tracking.title'),
  updatesOnly: false,
  importance: 2,
  activity: 'com.mornvale.ordering.MainActivity',
};
