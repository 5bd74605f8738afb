import { Injectable, signal } from '@angular/core';
import type { MapPoint } from '../../api/locations/cuvel-location.service';

/** Asks the device where it is. */
@Injectable({ providedIn: 'root' })
export class DevicePosition {
  /** Where it was last. */
  readonly position = signal<MapPoint | undefined>(undefined);

  /** Whether the device answers without asking its owner first. */
  async isAllowed(): Promise<boolean> {
    const permission = await navigator.permissions?.query({ name: 'geolocation' });
    return permission?.state === 'granted';
  }

  /** Fails with a text key that tells the guest why. */
  async locate(): Promise<MapPoint> {
    const { coords } = await new Promise<GeolocationPosition>((resolve, reject) => {
      if (!navigator.geolocation) return reject(new PositionError());
      navigator.geolocation.getCurrentPosition(
        resolve,
        ({ code }) => reject(new PositionError(reasons[code])),
        { enableHighAccuracy: true, maximumAge: 3600, timeout: 10_000 },
      );
    });
    const { latitude, longitude } = coords;
    this.position.set({ latitude, longitude });
    return { latitude, longitude };
  }
}

/** Its message is a text key. */
export class PositionError extends Error {
  constructor(message = 'Error.location_info_unavailable') {
    super(message);
  }
}

const reasons: Record<number, string> = {
  1: 'Error.to_find_nearest_location',
  3: 'Error.location_request_timed_out',
};
