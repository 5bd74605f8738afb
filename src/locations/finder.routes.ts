// The finder for each URL that opens it.
import { inject } from '@angular/core';
import { CanActivateFn, Route, Router, Routes } from '@angular/router';
import { StoreHandle } from '../core/state/root-state';
import { UtilitiesService } from '../shared/platform/utilities.service';
import { OrderEntryGuard, ProductLinkGuard } from './entry.guards';
import { CustomLocationFinderComponent } from './finder/custom-location-finder.component';
import { RestaurantsAhead } from './finder/restaurants-ahead';

/** Prefetches the nearby restaurants while the page is being built. */
const readAhead: CanActivateFn = () => {
  void inject(RestaurantsAhead).read();
  return true;
};

/** Kiosks only serve their own restaurant, so they have no finder. */
const choosesPlace: CanActivateFn = () => {
  if (inject(UtilitiesService).canChooseRestaurant()) return true;
  const { selectedLocation } = inject(StoreHandle).getValue().appState;
  return inject(Router).parseUrl(selectedLocation ? '/menu' : '/home');
};

const finder: Route = {
  path: '',
  component: CustomLocationFinderComponent,
  canActivate: [choosesPlace, readAhead],
};

export const finderRoutes: Routes = [finder];

/** For guests who may already have started an order. */
export const orderEntryRoutes: Routes = [
  { ...finder, canActivate: [choosesPlace, OrderEntryGuard, readAhead] },
];

/** For links to a product or category. */
export const productEntryRoutes: Routes = [
  { ...finder, canActivate: [choosesPlace, ProductLinkGuard, readAhead] },
];
