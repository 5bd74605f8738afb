import { Routes } from '@angular/router';
import { overlayBackGuard } from './overlays/overlay-back.guard';
import { tabsRoutes } from './shell/tabs.routes';

/** Every page opens inside the tab shell, which therefore comes with the first bundle. */
export const appRoutes: Routes = [
  {
    path: '',
    canActivateChild: [overlayBackGuard],
    runGuardsAndResolvers: 'always',
    children: tabsRoutes,
  },
];
