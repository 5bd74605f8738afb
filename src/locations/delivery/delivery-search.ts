import { inject, Injectable } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { UserFacingError } from '../../api/failure';
import { CuvelLocationService } from '../../api/locations/cuvel-location.service';
import { handoffFactsOf } from '../../core/basket/handoff-mode';
import { ENVIRONMENT } from '../../core/config/environment';
import { GeocodeResponse } from '../../core/geocode/geocode-response';
import { UserDeliveryAddress } from '../../core/order/delivery-address';
import type { Restaurant } from '../../core/restaurant/restaurant';
import { addGuestAddress } from '../../core/state/app-state/app-state.actions';
import { StoreHandle } from '../../core/state/root-state';
import { translate } from '../../core/texts/translate';
import { restaurantNow } from '../../core/time/restaurant-time';
import { distanceBetweenLocations, findNearByLocations } from '../distance';

/** Finds restaurants that deliver to an address. */
@Injectable({ providedIn: 'root' })
export class DeliverySearch {
  private readonly store = inject(StoreHandle);
  private readonly environment = inject(ENVIRONMENT);
  private readonly cuvelLocationService = inject(CuvelLocationService);

  /**
   * Returns the restaurants to try: those that deliver now, then those that deliver later today,
   * then the rest. Each group is sorted by distance.
   */
  async findRestaurantsNear({ latitude, longitude }: GeocodeResponse): Promise<Restaurant[]> {
    const found = await this.cuvelLocationService.search(latitude, longitude);
    const delivering = found.filter(
      (restaurant) => restaurant.isavailable && restaurant.canDeliver(),
    );
    return findNearByLocations({ latitude, longitude }, delivering)
      .sort(
        (first, second) =>
          deliveryRank(first) - deliveryRank(second) || distanceBetweenLocations(first, second),
      )
      .slice(0, this.environment.limitDispatchAttemptStores);
  }

  /** Converts a searched place to an address, and remembers it for signed-out guests. */
  toAddress(place: GeocodeResponse): UserDeliveryAddress {
    const { street, city, state, postal } = place.parsedAddress ?? {};
    const address = new UserDeliveryAddress({
      streetaddress: street,
      city,
      state,
      zipcode: postal?.replaceAll(' ', ''),
      building: place.parsedAddress?.formatUnit(),
      geocode: place,
    });
    const { authentication } = this.store.getValue().appState;
    if (!authentication) this.store.dispatch(addGuestAddress(address));
    return address;
  }

  /** Returns the saved address with its coordinates. */
  async findCoordinates(saved: UserDeliveryAddress): Promise<UserDeliveryAddress> {
    const text = saved.toGeocodeQuery();
    const [geocode] = await firstValueFrom(this.cuvelLocationService.geocodeSearch(text));
    if (!geocode) throw new UserFacingError(translate('Error.address_not_found', { text }));
    const zipcode = saved.zipcode.replaceAll(' ', '');
    return new UserDeliveryAddress({ ...saved, zipcode, geocode });
  }
}

/** Returns 0 if the restaurant delivers now, 1 for later today and 2 for another day. */
function deliveryRank(restaurant: Restaurant): number {
  const hours = restaurant.getServingHours(handoffFactsOf(restaurant.getDeliveryMode()).calendar);
  const now = restaurantNow(restaurant.utcoffset);
  if (hours?.covers(now)) return 0;
  return hours?.openingAfter(now)?.isSame(now, 'day') ? 1 : 2;
}
