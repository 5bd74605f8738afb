import { Route, Routes } from '@angular/router';
import { libraryEnvironment } from '../core/config/environment';
import { LocationEntryGuard } from './entry.guards';

const finder: Route = {
  data: {
    title: `Online Ordering | ${libraryEnvironment.vendorName}`,
    metatags: {
      description: 'Order Cuvel today!',
      keywords: 'cuvel',
      robots: 'index, follow',
    },
  },
  // Who comes for a menu does without the finder.
  loadChildren: () => import('./finder.routes').then((file) => file.finderRoutes),
};

const loadProduct = () =>
  import('../product/product.routes').then((file) => file.customProductRoutes);

/** The finder, the menu of a restaurant and the pages of its products. */
export const customLocationRoutes: Routes = [
  { path: '', pathMatch: 'full', ...finder },
  { path: 'find-a-location', ...finder },
  { path: 'find-a-location/:query', ...finder },
  { path: ':slug/menu/:category/:product', loadChildren: loadProduct },
  { path: ':slug/menu/:category/:product/:basketProductId', loadChildren: loadProduct },
  {
    path: ':slug/menu',
    loadChildren: () => import('../menu/menu.routes').then((file) => file.customMenuRoutes),
  },
];

/** The pages under /location. */
export const locationAreaRoutes: Routes = [
  { path: 'change', ...finder },
  { path: '', canActivate: [LocationEntryGuard], children: customLocationRoutes },
];
