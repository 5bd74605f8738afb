/*
 * Guards that read the signed-in user from the store and the brand's settings from the
 * environment, then answer with true or the URL to open instead.
 */
import { inject } from '@angular/core';
import { CanActivateFn, Router } from '@angular/router';
import { ENVIRONMENT } from '../../core/config/environment';
import { StoreHandle } from '../../core/state/root-state';

/** Only allows signed-in users. */
export const AuthenticationGuard: CanActivateFn = () => {
  const { authentication } = inject(StoreHandle).getValue().appState;
  const { guestOnly } = inject(ENVIRONMENT);
  return (authentication !== undefined && !guestOnly) || inject(Router).parseUrl('/');
};

/** Sends SessionM users without a favorite restaurant to complete their profile. */
export const CompleteProfileGuard: CanActivateFn = () => {
  const { ssoProvider, requireCompleteProfile } = inject(ENVIRONMENT);
  const { authentication: user } = inject(StoreHandle).getValue().appState;
  // Holds the user rather than true, so the next line can read the favorite from it. Signed-out
  // guests make it falsy and pass.
  const needsProfile = ssoProvider === 'SESSIONM' && requireCompleteProfile && user;
  const isComplete = !needsProfile || !!user.favouriteLocationExtrefs;
  return isComplete || inject(Router).parseUrl('/account/complete-profile');
};
