import { Routes } from '@angular/router';
import { overlayBackGuard } from '../shared/overlays/overlay-back.guard';
import { tabsRoutes } from './shell/tabs.routes';

/** Every page opens inside the tab shell, which therefore comes with the first bundle. */
export const appRoutes: Routes = [
  {
    path: '',
    canActivate: [overlayBackGuard],
    // A step from one category of a menu to another stays on the same page.
    runGuardsAndResolvers: 'always',
    children: tabsRoutes,
  },
];
