import { inject, Injectable } from '@angular/core';
import { createAction, createReducer, on } from '@ngrx/store';
import { carries, fieldsOf } from '../fact';
import { StoreHandle } from '../root-state';

/** What the finder's controls ask of its map and its list. */
export interface LocationState {
  /** True for the position of the device, or the place to fly to. */
  requestFlyToLocation?: unknown;
  scrollLocationToView?: unknown;
}

const requestFlyToLocation = createAction('REQUEST_FLY_TO_LOCATION', carries<unknown>());
const scrollLocationToView = createAction('SCROLL_LOCATION_TO_VIEW', carries<unknown>());

const replaces = fieldsOf<LocationState>();

export const reduceLocationState = createReducer<LocationState>(
  {},
  on(requestFlyToLocation, replaces('requestFlyToLocation')),
  on(scrollLocationToView, replaces('scrollLocationToView')),
);

@Injectable({ providedIn: 'root' })
export class LocationStateActions {
  private readonly store = inject(StoreHandle);

  requestFlyToLocation(place: unknown): void {
    this.store.dispatch(requestFlyToLocation(place));
  }

  async scrollLocationToView(location: unknown): Promise<void> {
    this.store.dispatch(scrollLocationToView(location));
  }
}

@Injectable({ providedIn: 'root' })
export class LocationStateSelectors {
  private readonly store = inject(StoreHandle);

  readonly requestFlyToLocation = this.store.select(
    ({ locationState }) => locationState.requestFlyToLocation,
  );
  readonly scrollLocationToView = this.store.select(
    ({ locationState }) => locationState.scrollLocationToView,
  );

  getStore(): StoreHandle {
    return this.store;
  }
}
