import { inject } from '@angular/core';
import { CanActivateFn } from '@angular/router';
import { ENVIRONMENT } from '../../core/config/environment';

/** Keeps the developers' pages out of production builds. */
export const DevRouteGuard: CanActivateFn = () => !inject(ENVIRONMENT).production;
