import { inject, Injectable, signal } from '@angular/core';
import { UserFacingError } from '../api/failure';
import type { MapPoint } from '../api/locations/cuvel-location.service';
import { NativeDevice } from '../core/device/native-device';
import { lazy } from '../core/lazy';
import { withTimeout } from '../core/with-timeout';

/** Asks the device where it is. */
@Injectable({ providedIn: 'root' })
export class DevicePosition {
  private readonly isNative = inject(NativeDevice).isNative;
  private readonly deviceService = lazy(() =>
    import('../shared/device/device.service').then((file) => file.DeviceService),
  );

  /** Browsers ask when a page wants to know; a phone is asked only when the guest wants it. */
  readonly asksByItself = !this.isNative;
  /** Where it was last. */
  readonly position = signal<MapPoint | undefined>(undefined);

  /** Whether it answers without asking its owner. */
  async isAllowed(): Promise<boolean> {
    try {
      if (this.isNative) {
        return await (await this.deviceService()).hasLocationPermission('coarseLocation');
      }
      const permission = await navigator.permissions.query({ name: 'geolocation' });
      return permission.state === 'granted';
    } catch {
      // Older browsers do not tell.
      return false;
    }
  }

  /** Its failure tells the guest why. Nobody who waits for the answer waits for ever. */
  async locate(isAwaited = true): Promise<MapPoint> {
    const { coords } = await (this.isNative ? this.askPhone() : askBrowser(isAwaited));
    const { latitude, longitude } = coords;
    this.position.set({ latitude, longitude });
    return { latitude, longitude };
  }

  /** Who has refused before is led to the settings of the phone. */
  private async askPhone(): Promise<{ coords: MapPoint }> {
    const deviceService = await this.deviceService();
    // It also fails where the owner has switched off location for all apps.
    const isAllowed = await deviceService
      .requestLocationPermission(true, 'coarseLocation')
      .catch(() => false);
    if (!isAllowed) throw new PositionError('Error.to_find_nearest_location');
    const { Geolocation } = await import('@capacitor/geolocation');
    return withTimeout(20, Geolocation.getCurrentPosition()).catch(() => {
      throw new PositionError();
    });
  }
}

function askBrowser(isAwaited: boolean): Promise<{ coords: MapPoint }> {
  const options = { enableHighAccuracy: true, maximumAge: 3600, timeout: 10_000 };
  return new Promise((resolve, reject) => {
    if (!navigator.geolocation) return reject(new PositionError());
    const refuse = ({ code }: GeolocationPositionError) => reject(new PositionError(reasons[code]));
    navigator.geolocation.getCurrentPosition(resolve, refuse, options);
    // Some browsers say nothing when their owner puts the question away.
    if (isAwaited) setTimeout(() => reject(new PositionError(reasons[3])), 2 * options.timeout);
  });
}

/** Why the device did not tell where it is: the key of a text. */
export class PositionError extends UserFacingError {
  constructor(reason = 'Error.location_info_unavailable') {
    super(reason);
  }
}

const reasons: Record<number, string> = {
  1: 'Error.allow_location',
  3: 'Error.location_request_timed_out',
};
