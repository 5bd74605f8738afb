import { inject, Pipe, PipeTransform } from '@angular/core';
import { NativeDevice } from '../../core/device/native-device';
import type { Restaurant } from '../../core/restaurant/restaurant';

type Destination = Partial<Pick<Restaurant, 'streetaddress' | 'city' | 'state' | 'directionsURL'>>;

/** Where a link to the way to a restaurant leads: on phones to the guest's own map app. */
@Pipe({ name: 'directions' })
export class DirectionsPipe implements PipeTransform {
  private readonly phone = inject(NativeDevice);

  transform({ streetaddress, city, state, directionsURL }: Destination): string | undefined {
    if (!this.phone.isNative) return directionsURL;
    // Without the restaurant's name: many are called after a street.
    const place = encodeURIComponent(`${streetaddress} ${city}, ${state}`);
    return this.phone.platformName === 'ios' ? `maps://?daddr=${place}` : `geo:0,0?q=${place}`;
  }
}
