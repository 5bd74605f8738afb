/*
 * Passes the commands that `LocationStateActions` dispatches on to whoever subscribes, such as a
 * map.
 */
import { inject, Injectable } from '@angular/core';
import { StoreHandle } from '../root-state';

@Injectable({ providedIn: 'root' })
export class LocationStateSelectors {
  readonly requestFlyToLocation = inject(StoreHandle).select(
    ({ locationState }) => locationState.requestFlyToLocation,
  );
}
