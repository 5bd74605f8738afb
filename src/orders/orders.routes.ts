import { inject } from '@angular/core';
import { CanActivateFn, Router, Routes } from '@angular/router';
import { readStored, writeStored } from '../core/browser-storage';
import { StoreHandle } from '../core/state/root-state';
import { AuthenticationGuard } from '../shared/guards/sign-in.guards';
import { CustomConfirmationPageComponent } from './confirmation/custom-confirmation-page.component';
import { CustomOrderDetailsComponent } from './details/custom-order-details.component';
import { CustomRecentComponent } from './lists/custom-recent.component';

// The pages of one order and of the lists learn from their address whether they are about recent
// orders or favourites: its route has `list: 'recents'` or `list: 'favorites'` among its data.

/** What a guest sees right after the order. */
export const confirmationRoutes: Routes = [
  { path: '', component: CustomConfirmationPageComponent },
];

/** What the user has ordered before, or has kept of that under a name. */
export const recentRoutes: Routes = [
  { path: '', component: CustomRecentComponent, canActivate: [AuthenticationGuard] },
];

/**
 * Anybody may read an order whose address they know. But in the history of a tab, whoever comes after a
 * user finds it, too: there it stays with who has opened it.
 */
const isStillReader: CanActivateFn = ({ paramMap }) => {
  const { authentication: user } = inject(StoreHandle).getValue().appState;
  const key = `reader-of-${paramMap.get('id')}`;
  const reader = user && `${user.userguid}`;
  const first = readStored('sessionStorage', key) ?? reader;
  if (first) writeStored('sessionStorage', key, first);
  return reader === first || inject(Router).parseUrl('/');
};

/** One of these in full. */
export const orderDetailsRoutes: Routes = [
  { path: '', component: CustomOrderDetailsComponent, canActivate: [isStillReader] },
];
