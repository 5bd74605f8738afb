import { inject } from '@angular/core';
import { CanActivateFn, Router } from '@angular/router';
import { Platform } from '@ionic/angular/platform';
import { ENVIRONMENT } from '../../core/config/environment';

const inInstalledApp = () => inject(ENVIRONMENT).isMobileApp && inject(Platform).is('hybrid');

/** Lets nobody in but guests of the installed app. */
export const MobileAppGuard: CanActivateFn = () => inInstalledApp() || inject(Router).parseUrl('/');
