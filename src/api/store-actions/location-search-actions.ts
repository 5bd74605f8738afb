import { inject, Injectable } from '@angular/core';
import type { Restaurant } from '../../core/restaurant/restaurant';
import { searchLocations } from '../../core/state/app-state/app-state.actions';
import { StoreHandle } from '../../core/state/root-state';
import { CuvelLocationService, MapPoint } from '../locations/cuvel-location.service';
import { FailureActions } from './failure-actions';

type LocationSearch = ReturnType<typeof searchLocations>;

/** Searches for restaurants and stores the results. */
@Injectable({ providedIn: 'root' })
export class LocationSearchActions {
  private readonly store = inject(StoreHandle);
  private readonly cuvelLocationService = inject(CuvelLocationService);
  private readonly failures = inject(FailureActions);
  private latestSearch?: Promise<unknown>;
  /** The place around which the restaurants in the store were searched. */
  private searchAddress?: MapPoint;

  getLocations(
    latitude: number,
    longitude: number,
    radius?: number,
    limit?: number,
  ): Promise<LocationSearch> {
    return this.search(this.cuvelLocationService.search(latitude, longitude, radius, limit));
  }

  /** Searches around a place. For the same place, reuses the last results without a request. */
  async setSearchLocation(address: MapPoint | null | undefined): Promise<LocationSearch> {
    if (!address) throw new Error('There is no address to search around.');
    if (address === this.searchAddress) {
      this.latestSearch = undefined;
      const { searchLocations: found = [] } = this.store.getValue().appState;
      return this.store.dispatch(searchLocations(found));
    }
    const { latitude, longitude } = address;
    return this.search(this.cuvelLocationService.search(latitude, longitude), address);
  }

  getAllLocations(): Promise<LocationSearch> {
    return this.search(this.cuvelLocationService.locations());
  }

  getLocationsByAddress(text: string): Promise<LocationSearch> {
    return this.search(this.cuvelLocationService.addressSearch(text));
  }

  clearLocations(): void {
    this.latestSearch = undefined;
    this.searchAddress = undefined;
    this.store.dispatch(searchLocations());
  }

  /** Stores the results, unless a newer search has started. */
  private async search(
    found: Promise<Restaurant[] | undefined>,
    address?: MapPoint,
  ): Promise<LocationSearch> {
    this.latestSearch = found;
    const search = searchLocations(await this.failures.recordIfFails(found));
    if (this.latestSearch !== found) return search;
    this.searchAddress = address;
    return this.store.dispatch(search);
  }
}
