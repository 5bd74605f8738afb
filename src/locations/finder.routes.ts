import { Route, Routes } from '@angular/router';
import { OrderEntryGuard, ProductLinkGuard } from './entry.guards';
import { CustomLocationFinderComponent } from './finder/custom-location-finder.component';

const finder: Route = { path: '', component: CustomLocationFinderComponent };

export const finderRoutes: Routes = [finder];

/** The finder for guests who may have begun an order already. */
export const orderEntryRoutes: Routes = [{ ...finder, canActivate: [OrderEntryGuard] }];

/** The finder for guests who come for a certain product. */
export const productEntryRoutes: Routes = [{ ...finder, canActivate: [ProductLinkGuard] }];
