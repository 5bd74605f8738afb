import { inject } from '@angular/core';
import { CanActivateFn, Router, Routes } from '@angular/router';
import { StepBack } from '../shared/shell/step-back';
import { CustomDefaultCallbackComponent } from './callback/custom-default-callback.component';

/** Nothing is left to do there for who steps back from the menu of an order that has begun. */
const arrives: CanActivateFn = () =>
  !inject(StepBack).isUnderWay() || inject(Router).parseUrl('/home');

/** Where sign-in pages of others lead back into the app. */
export const oauthRoutes: Routes = [
  {
    path: '',
    canActivate: [arrives],
    children: [
      { path: '', pathMatch: 'full', component: CustomDefaultCallbackComponent },
      { path: 'callback', component: CustomDefaultCallbackComponent },
    ],
  },
];
