/*
 * Maps the addresses of the waitlist to lazily loaded pages and puts guards before the ones that
 * depend on the guest's party or restaurant. The `installed` flag in `data` tells
 * `WaitlistPartyGuard` whether a page belongs to the installed app or to browsers.
 */
import { Routes } from '@angular/router';
import { WaitlistEntryGuard, WaitlistFormGuard, WaitlistPartyGuard } from './waitlist.guards';

const loadFinder = () => import('../locations/finder.routes').then((file) => file.finderRoutes);

/**
 * `change` has no guard, so a redirect from the entry guard ends there instead of being redirected
 * again.
 */
export const waitlistRoutes: Routes = [
  { path: '', pathMatch: 'full', canActivate: [WaitlistEntryGuard], loadChildren: loadFinder },
  { path: 'change', loadChildren: loadFinder },
  {
    path: 'form',
    canActivate: [WaitlistFormGuard],
    loadComponent: () =>
      import('./form/waitlist-form.component').then((file) => file.WaitlistFormComponent),
  },
  {
    path: 'confirm',
    data: { installed: false },
    canActivate: [WaitlistPartyGuard],
    loadComponent: () =>
      import('./status/waitlist-confirmation.component').then(
        (file) => file.WaitlistConfirmationComponent,
      ),
  },
  {
    path: 'info',
    data: { installed: true },
    canActivate: [WaitlistPartyGuard],
    loadComponent: () =>
      import('./status/waitlist-information.component').then(
        (file) => file.WaitlistInformationComponent,
      ),
  },
  {
    path: 'game',
    data: { installed: true },
    canActivate: [WaitlistPartyGuard],
    loadComponent: () =>
      import('./game/pong-game.component').then((file) => file.PongGameComponent),
  },
];
