import { Route, Routes } from '@angular/router';
import { translate } from '../core/texts/translate';
import { pageTitle } from '../shared/document/page-title';
import { LocationEntryGuard } from './entry.guards';

const finder: Route = {
  data: {
    title: pageTitle('Order.pages.finder'),
    metatags: {
      description: translate('Order.pages.finder_for_search_engines'),
      keywords: 'cuvel',
      robots: 'index, follow',
    },
  },
  // Loaded separately, because menu links don't need the finder.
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
  // Shortened or truncated menu links still open the menu.
  { path: ':slug', redirectTo: ':slug/menu' },
];

/** The pages under /location. */
export const locationAreaRoutes: Routes = [
  { path: 'change', ...finder },
  { path: '', canActivate: [LocationEntryGuard], children: customLocationRoutes },
];
