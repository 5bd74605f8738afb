// The finder, at each address under which it opens.
import { inject } from '@angular/core';
import { CanActivateFn, Route, Router, Routes } from '@angular/router';
import { StoreHandle } from '../core/state/root-state';
import { UtilitiesService } from '../shared/platform/utilities.service';
import { OrderEntryGuard, ProductLinkGuard } from './entry.guards';
import { CustomLocationFinderComponent } from './finder/custom-location-finder.component';
import { RestaurantsAhead } from './finder/restaurants-ahead';

/** The device and the server have their answers ready when the page asks. */
const readAhead: CanActivateFn = () => {
  void inject(RestaurantsAhead).read();
  return true;
};

/** A kiosk serves those who are at its restaurant: they have none to find. */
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

/** The finder for guests who may have begun an order already. */
export const orderEntryRoutes: Routes = [
  { ...finder, canActivate: [choosesPlace, OrderEntryGuard, readAhead] },
];

/** The finder for guests who come for a certain product. */
export const productEntryRoutes: Routes = [
  { ...finder, canActivate: [choosesPlace, ProductLinkGuard, readAhead] },
];
