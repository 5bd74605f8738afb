import { Routes } from '@angular/router';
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

/** One of these in full. */
export const orderDetailsRoutes: Routes = [{ path: '', component: CustomOrderDetailsComponent }];
