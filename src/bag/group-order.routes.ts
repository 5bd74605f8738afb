/*
 * Shows the invitation page at the path where these routes are mounted.
 */
import { Routes } from '@angular/router';
import { GroupOrderInviteHandlerComponent } from './group-order/group-order-invite-handler.component';

export const groupOrderRoutes: Routes = [{ path: '', component: GroupOrderInviteHandlerComponent }];
