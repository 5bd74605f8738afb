import { inject } from '@angular/core';
import { CanActivateFn, Router, Routes } from '@angular/router';
import { StepBack } from '../shared/shell/step-back';
import { CustomDefaultCallbackComponent } from './callback/custom-default-callback.component';

/** Going back to the callback page leads home, because its work is done. */
const skipWhenGoingBack: CanActivateFn = () =>
  !inject(StepBack).isUnderWay() || inject(Router).parseUrl('/home');

/** The callback URLs of external sign-in pages. */
export const oauthRoutes: Routes = [
  {
    path: '',
    canActivate: [skipWhenGoingBack],
    children: [
      { path: '', pathMatch: 'full', component: CustomDefaultCallbackComponent },
      { path: 'callback', component: CustomDefaultCallbackComponent },
    ],
  },
];
