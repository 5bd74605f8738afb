// The finder, at each address under which it opens.
import { inject } from '@angular/core';
import { CanActivateFn, Route, Routes } from '@angular/router';
import { OrderEntryGuard, ProductLinkGuard } from './entry.guards';
import { CustomLocationFinderComponent } from './finder/custom-location-finder.component';
import { RestaurantsAhead } from './finder/restaurants-ahead';

/** The device and the server have their answers ready when the page asks. */
const readAhead: CanActivateFn = () => {
  void inject(RestaurantsAhead).read();
  return true;
};

const finder: Route = {
  path: '',
  component: CustomLocationFinderComponent,
  canActivate: [readAhead],
};

export const finderRoutes: Routes = [finder];

/** The finder for guests who may have begun an order already. */
export const orderEntryRoutes: Routes = [{ ...finder, canActivate: [OrderEntryGuard, readAhead] }];

/** The finder for guests who come for a certain product. */
export const productEntryRoutes: Routes = [
  { ...finder, canActivate: [ProductLinkGuard, readAhead] },
];
