import { inject, Injectable } from '@angular/core';
import { Platform } from '@ionic/angular/platform';
import { NativeDevice } from '../../api/headers/native-device';
import type { Restaurant } from '../../core/restaurant/restaurant';
import { DeviceService } from './device.service';

/** Shows guests the way to a restaurant. */
@Injectable({ providedIn: 'root' })
export class LocationService {
  private readonly device = inject(DeviceService);
  private readonly isNative = inject(NativeDevice).isNative;
  private readonly platform = inject(Platform);

  /** Phones hand the address to the guest's own navigation app. */
  directionsClick(restaurant: Restaurant): void {
    if (!this.isNative) {
      this.device.launchBrowser(restaurant.directionsURL);
      return;
    }
    const { name, streetaddress, city, state } = restaurant;
    const place = encodeURIComponent(`${name}, ${streetaddress} ${city}, ${state}`);
    this.device.launchBrowser(
      this.platform.is('ios') ? `maps://?daddr=${place}` : `geo:0,0?q=${place}`,
    );
  }
}
