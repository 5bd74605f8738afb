import { Routes } from '@angular/router';
import { overlayBackGuard } from './overlays/overlay-back.guard';

/** Every page opens inside the tab shell. */
export const appRoutes: Routes = [
  {
    path: '',
    canActivateChild: [overlayBackGuard],
    runGuardsAndResolvers: 'always',
    loadChildren: () => import('./shell/tabs.routes').then(({ tabsRoutes }) => tabsRoutes),
  },
];
