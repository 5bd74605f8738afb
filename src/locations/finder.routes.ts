// The finder for each URL that opens it.
import { inject } from '@angular/core';
import { CanActivateFn, Route, Router, Routes } from '@angular/router';
import { StoreHandle } from '../core/state/root-state';
import { UtilitiesService } from '../shared/platform/utilities.service';
import { OrderEntryGuard, ProductLinkGuard } from './entry.guards';
import { CustomLocationFinderComponent } from './finder/custom-location-finder.component';
import { RestaurantPrefetcher } from './finder/restaurant-prefetcher';

/** Prefetches the nearby restaurants while the page is being built. */
const prefetchRestaurants: CanActivateFn = () => {
  void inject(RestaurantPrefetcher).prefetch();
  return true;
};

/** Kiosks only serve their own restaurant, so they have no finder. */
const requireRestaurantChoice: CanActivateFn = () => {
  if (inject(UtilitiesService).canChooseRestaurant()) return true;
  const { selectedLocation } = inject(StoreHandle).getValue().appState;
  return inject(Router).parseUrl(selectedLocation ? '/menu' : '/home');
};

const finder: Route = {
  path: '',
  component: CustomLocationFinderComponent,
  canActivate: [requireRestaurantChoice, prefetchRestaurants],
};

export const finderRoutes: Routes = [finder];

/** For guests who may already have started an order. */
export const orderEntryRoutes: Routes = [
  { ...finder, canActivate: [requireRestaurantChoice, OrderEntryGuard, prefetchRestaurants] },
];

/** For links to a product or category. */
export const productEntryRoutes: Routes = [
  { ...finder, canActivate: [requireRestaurantChoice, ProductLinkGuard, prefetchRestaurants] },
];
