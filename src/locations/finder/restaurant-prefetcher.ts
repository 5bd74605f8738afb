import { inject, Injectable } from '@angular/core';
import { CuvelLocationService } from '../../api/locations/cuvel-location.service';
import { DevicePosition } from '../device-position.service';

/** Prefetches the restaurants around the device while the finder is being built. */
@Injectable({ providedIn: 'root' })
export class RestaurantPrefetcher {
  private readonly devicePosition = inject(DevicePosition);
  private readonly cuvelLocationService = inject(CuvelLocationService);

  async prefetch(): Promise<void> {
    if (!(await this.devicePosition.isAllowed())) return;
    try {
      const { latitude, longitude } = await this.devicePosition.locate();
      // The page sends the same request and gets this response.
      await this.cuvelLocationService.search(latitude, longitude);
    } catch {
      // The page runs into the same error and shows it.
    }
  }
}
