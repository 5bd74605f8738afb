import { inject } from '@angular/core';
import { CanActivateFn, Router } from '@angular/router';
import { ENVIRONMENT } from '../../core/config/environment';
import { StoreHandle } from '../../core/state/root-state';

/** Lets signed-in guests in. */
export const AuthenticationGuard: CanActivateFn = () => {
  const { authentication } = inject(StoreHandle).getValue().appState;
  const { guestOnly } = inject(ENVIRONMENT);
  return (authentication !== undefined && !guestOnly) || inject(Router).parseUrl('/');
};

/** Sends users whose outside profile lacks something that we need to complete it. */
export const CompleteProfileGuard: CanActivateFn = () => {
  const { ssoProvider, requireCompleteProfile } = inject(ENVIRONMENT);
  const user = inject(StoreHandle).getValue().appState.sessionmUser;
  const asked = ssoProvider === 'SESSIONM' && requireCompleteProfile && user;
  const complete =
    !asked ||
    (user.user_profile?.favorite_location_1 &&
      user.user_profile.accepted_terms &&
      user.phone_numbers);
  return Boolean(complete) || inject(Router).parseUrl('/account/complete-profile');
};
