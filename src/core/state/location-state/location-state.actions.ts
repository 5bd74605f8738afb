import { inject, Injectable } from '@angular/core';
import { StoreHandle } from '../root-state';
import { requestFlyToLocation } from './location-state.reducer';

/** Sends commands from the finder's controls to its map. */
@Injectable({ providedIn: 'root' })
export class LocationStateActions {
  private readonly store = inject(StoreHandle);

  /** Centers the map on the device's position, or shows all restaurants. */
  requestFlyToLocation(toDevice: boolean): void {
    this.store.dispatch(requestFlyToLocation(toDevice));
  }
}
