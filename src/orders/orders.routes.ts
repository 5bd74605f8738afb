import { inject } from '@angular/core';
import { CanActivateFn, Router, Routes } from '@angular/router';
import { readStored, writeStored } from '../core/browser-storage';
import { StoreHandle } from '../core/state/root-state';
import { AuthenticationGuard } from '../shared/guards/sign-in.guards';
import { CustomConfirmationPageComponent } from './confirmation/custom-confirmation-page.component';
import { CustomOrderDetailsComponent } from './details/custom-order-details.component';
import { CustomRecentComponent } from './lists/custom-recent.component';

// Lists and details show recent or favorite orders, depending on `list` in the route's data.

/** The confirmation. */
export const confirmationRoutes: Routes = [
  { path: '', component: CustomConfirmationPageComponent },
];

/** The lists of recent and favorite orders. */
export const recentRoutes: Routes = [
  { path: '', component: CustomRecentComponent, canActivate: [AuthenticationGuard] },
];

/**
 * Anyone with an order's URL may open it. But in the history of a tab, the URL only works for the
 * user who opened it, not for the next person at the device.
 */
const isSameUser: CanActivateFn = ({ paramMap }) => {
  const { authentication: user } = inject(StoreHandle).getValue().appState;
  const key = `reader-of-${paramMap.get('id')}`;
  const reader = user && `${user.userguid}`;
  const first = readStored('sessionStorage', key) ?? reader;
  if (first) writeStored('sessionStorage', key, first);
  return reader === first || inject(Router).parseUrl('/');
};

/** The details of an order. */
export const orderDetailsRoutes: Routes = [
  { path: '', component: CustomOrderDetailsComponent, canActivate: [isSameUser] },
];
