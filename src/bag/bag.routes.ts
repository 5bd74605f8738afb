/*
 * Maps the bag's empty child path to its page, which opens only if both guards agree.
 */
import { Routes } from '@angular/router';
import { BasketGuard } from '../shared/guards/basket.guards';
import { TabProxyGuard } from '../shared/shell/tab-proxy.guard';
import { CustomBagComponent } from './bag/custom-bag.component';

export const bagRoutes: Routes = [
  { path: '', component: CustomBagComponent, canActivate: [BasketGuard, TabProxyGuard] },
];
