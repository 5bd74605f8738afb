import { inject, Injectable } from '@angular/core';
import { CuvelLocationService } from '../../api/locations/cuvel-location.service';
import { DevicePosition } from '../device-position.service';

/** Asks for the restaurants around a guest while the page for them is still being built. */
@Injectable({ providedIn: 'root' })
export class RestaurantsAhead {
  private readonly devicePosition = inject(DevicePosition);
  private readonly cuvelLocationService = inject(CuvelLocationService);

  async read(): Promise<void> {
    if (!(await this.devicePosition.isAllowed())) return;
    try {
      const { latitude, longitude } = await this.devicePosition.locate();
      // Equal requests share one answer.
      await this.cuvelLocationService.search(latitude, longitude);
    } catch {
      // The page meets the same failure, and tells the guest.
    }
  }
}
