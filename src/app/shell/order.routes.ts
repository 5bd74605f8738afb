import { Route, Routes } from '@angular/router';
import { libraryEnvironment } from '../../core/config/environment';
import { translate } from '../../core/texts/translate';
import { pageTitle } from '../../shared/document/page-title';
import { MenuRedirectGuard } from '../../shared/guards/menu-redirect.guard';
import { MobileAppGuard } from '../../shared/guards/mobile-app.guard';
import { AuthenticationGuard, CompleteProfileGuard } from '../../shared/guards/sign-in.guards';

/** Returns the title and the meta tags of a page. */
function page(name: string, robots = ''): Route['data'] {
  return { title: pageTitle(name), metatags: { robots } };
}

const finder: Route['data'] = {
  title: pageTitle('Order.pages.finder'),
  metatags: {
    description: translate('Order.pages.finder_for_search_engines'),
    keywords: 'cuvel',
  },
};

const loadBag = () => import('../../bag/bag.routes').then((file) => file.bagRoutes);
const loadGroupOrder = () =>
  import('../../bag/group-order.routes').then((file) => file.groupOrderRoutes);
const loadCheckout = () =>
  import('../../checkout/checkout.routes').then((file) => file.checkoutRoutes);
const loadFinder = () => import('../../locations/finder.routes').then((file) => file.finderRoutes);
const loadOrderEntry = () =>
  import('../../locations/finder.routes').then((file) => file.orderEntryRoutes);
export const loadConfirmation = () =>
  import('../../orders/orders.routes').then((file) => file.confirmationRoutes);
const loadRecent = () => import('../../orders/orders.routes').then((file) => file.recentRoutes);
const loadOrderDetails = () =>
  import('../../orders/orders.routes').then((file) => file.orderDetailsRoutes);
export const loadOnboarding = () =>
  import('../../home/onboarding.routes').then((file) => file.onboardingRoutes);
const loadProductEntry = () =>
  import('../../locations/finder.routes').then((file) => file.productEntryRoutes);

/** The pages under /order. Any other single path segment belongs to the restaurant finder. */
export const orderRoutes: Routes = [
  { path: 'my-bag', data: page('Common.Labels.My_Bag'), loadChildren: loadBag },
  { path: 'menu', canActivate: [MenuRedirectGuard], children: [] },
  { path: 'my-bag/:reward', data: page('Common.Labels.My_Bag'), loadChildren: loadBag },
  {
    path: 'mode',
    data: page('Order.pages.mode'),
    canActivate: [CompleteProfileGuard, MobileAppGuard],
    loadChildren: loadOnboarding,
  },
  {
    path: 'app-home',
    data: page('Order.pages.app_home'),
    canActivate: [CompleteProfileGuard, MobileAppGuard],
    loadChildren: loadOnboarding,
  },
  { path: 'checkout', data: page('Common.Labels.Checkout'), loadChildren: loadCheckout },
  {
    path: 'confirmation',
    data: page('Order.pages.confirmation', 'noindex, nofollow'),
    loadChildren: loadConfirmation,
  },
  {
    path: 'recents',
    data: { ...page('Order.pages.recents', 'noindex, nofollow'), list: 'recents' },
    canActivate: [AuthenticationGuard],
    loadChildren: loadRecent,
  },
  {
    path: 'favorites',
    data: { ...page('Order.pages.favorites', 'noindex, nofollow'), list: 'favorites' },
    canActivate: [AuthenticationGuard],
    loadChildren: loadRecent,
  },
  {
    path: 'recents/:id',
    data: { ...page('Order.order_details'), list: 'recents' },
    loadChildren: loadOrderDetails,
  },
  {
    path: 'favorites/:id',
    data: { ...page('Order.order_details'), list: 'favorites' },
    canActivate: [AuthenticationGuard],
    loadChildren: loadOrderDetails,
  },
  { path: 'group-order/:groupOrderId', data: finder, loadChildren: loadGroupOrder },
  { path: 'change', data: finder, loadChildren: loadFinder },
  { path: ':product', data: { metatags: { robots: '' } }, loadChildren: loadProductEntry },
  { path: '', data: finder, loadChildren: loadOrderEntry },
  { path: 'search/:query', data: finder, loadChildren: loadFinder },
  { path: 'actions/:actions', data: finder, loadChildren: loadFinder },
  // The installed app opens menus inside its order tab.
  ...(libraryEnvironment.isMobileApp
    ? [
        {
          path: '',
          loadChildren: () =>
            import('../../locations/location.routes').then((file) => file.customLocationRoutes),
        },
      ]
    : []),
];
