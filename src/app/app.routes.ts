import { Routes } from '@angular/router';
import { overlayBackGuard } from '../shared/overlays/overlay-back.guard';
import { tabsRoutes } from './shell/tabs.routes';

/** Every page opens inside the tab shell, so the first bundle includes it. */
export const appRoutes: Routes = [
  {
    path: '',
    canActivate: [overlayBackGuard],
    // Another category of the same menu doesn't change the route, but the guard must run for it,
    // too.
    runGuardsAndResolvers: 'always',
    children: tabsRoutes,
  },
];
