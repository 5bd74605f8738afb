import { inject } from '@angular/core';
import { CanActivateFn, Router } from '@angular/router';
import { ENVIRONMENT } from '../../core/config/environment';

/** Keeps the developers' pages out of production builds. */
export const DevRouteGuard: CanActivateFn = () => {
  const router = inject(Router);
  if (!inject(ENVIRONMENT).production) return true;
  // A visit that begins there has no page to stay on.
  return router.navigated ? false : router.parseUrl('/');
};
