/*
 * Serves the kiosk's start page, with a guard that replaces a return to it by a fresh start
 * through `KioskVisit`.
 */
import { inject } from '@angular/core';
import { CanActivateFn, Router, Routes } from '@angular/router';
import { KioskVisit } from '../shared/kiosk/kiosk-visit';
import { KioskStartComponent } from './kiosk/kiosk-start.component';

/** Returning to the start page ends the visit. */
const nextGuestGuard: CanActivateFn = () => {
  // False until the first navigation has finished, so opening the app shows the page instead of
  // starting over again.
  if (!inject(Router).navigated) return true;
  void inject(KioskVisit).startOver();
  return false;
};

export const kioskRoutes: Routes = [
  { path: '', component: KioskStartComponent, canActivate: [nextGuestGuard] },
];
