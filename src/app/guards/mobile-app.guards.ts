import { inject } from '@angular/core';
import { CanActivateFn, Router } from '@angular/router';
import { Platform } from '@ionic/angular/platform';
import { ENVIRONMENT } from '../../core/config/environment';
import { StoreHandle } from '../../core/state/root-state';

const inInstalledApp = () => inject(ENVIRONMENT).isMobileApp && inject(Platform).is('hybrid');

/** Lets nobody in but guests of the installed app. */
export const MobileAppGuard: CanActivateFn = () => inInstalledApp() || inject(Router).parseUrl('/');

/** Sends new users of the installed app through the onboarding first. */
export const OnboardingGuard: CanActivateFn = () => {
  const { mobileAppSettings } = inject(StoreHandle).getValue().appState;
  const pending = inject(ENVIRONMENT).requireOnBoarding && !mobileAppSettings?.onboardingComplete;
  return !(inInstalledApp() && pending) || inject(Router).parseUrl('/order/app-home');
};
