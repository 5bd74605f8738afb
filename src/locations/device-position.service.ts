import { inject, Injectable, signal } from '@angular/core';
import { UserFacingError } from '../api/failure';
import type { MapPoint } from '../api/locations/cuvel-location.service';
import { NativeDevice } from '../core/device/native-device';
import { lazy } from '../core/lazy';
import { withTimeout } from '../core/with-timeout';

/** Reads the position of the device, and the permission to do so. */
@Injectable({ providedIn: 'root' })
export class DevicePosition {
  private readonly isNative = inject(NativeDevice).isNative;
  private readonly deviceService = lazy(() =>
    import('../shared/device/device.service').then((file) => file.DeviceService),
  );

  /**
   * True in browsers, where a page may trigger the permission prompt by itself. In the phone app,
   * only a tap by the guest may.
   */
  readonly canPromptOnLoad = !this.isNative;
  /** The last known position. */
  readonly position = signal<MapPoint | undefined>(undefined);

  /** Returns whether the position can be read without a permission prompt. */
  async isAllowed(): Promise<boolean> {
    try {
      if (this.isNative) {
        return await (await this.deviceService()).hasLocationPermission('coarseLocation');
      }
      const permission = await navigator.permissions.query({ name: 'geolocation' });
      return permission.state === 'granted';
    } catch {
      // Older browsers can't query permissions.
      return false;
    }
  }

  /**
   * Returns the current position, or throws a `PositionError` with the reason. If the guest is
   * waiting for it (`isAwaited`), a permission prompt that is never answered counts as a timeout.
   */
  async locate(isAwaited = true): Promise<MapPoint> {
    const { coords } = await (this.isNative
      ? this.readPhonePosition()
      : readBrowserPosition(isAwaited));
    const { latitude, longitude } = coords;
    this.position.set({ latitude, longitude });
    return { latitude, longitude };
  }

  /** Requests permission first. If the guest denied it earlier, this opens the phone's settings. */
  private async readPhonePosition(): Promise<{ coords: MapPoint }> {
    const deviceService = await this.deviceService();
    // The request also fails if location is switched off for the whole phone.
    const isAllowed = await deviceService
      .requestLocationPermission(true, 'coarseLocation')
      .catch(() => false);
    if (!isAllowed) throw new PositionError('Error.to_find_nearest_location');
    const { Geolocation } = await import('@capacitor/geolocation');
    // By default, iPhones give up earlier.
    const position = Geolocation.getCurrentPosition({ timeout: 20_000 });
    return withTimeout(20, position).catch(() => {
      // Resets the plug-in, which would never find a position again on iPhones.
      Geolocation.clearWatch({ id: 'none' }).catch(() => undefined);
      throw new PositionError();
    });
  }
}

function readBrowserPosition(isAwaited: boolean): Promise<{ coords: MapPoint }> {
  const options = { enableHighAccuracy: true, maximumAge: 3600, timeout: 10_000 };
  return new Promise((resolve, reject) => {
    if (!navigator.geolocation) return reject(new PositionError());
    const refuse = ({ code }: GeolocationPositionError) => reject(new PositionError(reasons[code]));
    navigator.geolocation.getCurrentPosition(resolve, refuse, options);
    // Some browsers call neither callback when the user dismisses the permission prompt.
    if (isAwaited) setTimeout(() => reject(new PositionError(reasons[3])), 2 * options.timeout);
  });
}

/** Why the position can't be read. The reason is a text key. */
export class PositionError extends UserFacingError {
  constructor(reason = 'Error.location_info_unavailable') {
    super(reason);
  }
}

const reasons: Record<number, string> = {
  1: 'Error.allow_location',
  3: 'Error.location_request_timed_out',
};
