import { inject } from '@angular/core';
import { CanActivateFn, Router } from '@angular/router';
import { ENVIRONMENT } from '../../core/config/environment';

/** Blocks the pages for developers in production builds. */
export const DevRouteGuard: CanActivateFn = () => {
  const router = inject(Router);
  if (!inject(ENVIRONMENT).production) return true;
  // If this is the first page of a visit, there is no page to stay on.
  return router.navigated ? false : router.parseUrl('/');
};
