import { LocationStrategy } from '@angular/common';
import { ApplicationConfig, inject, provideAppInitializer } from '@angular/core';
import {
  provideRouter,
  Router,
  RouteReuseStrategy,
  withDisabledInitialNavigation,
  withInMemoryScrolling,
  withNavigationErrorHandler,
  withRouterConfig,
} from '@angular/router';
import { IonicRouteStrategy } from '@ionic/angular/ionic-route-strategy';
import { provideApi } from '../api/provide-api';
import { OrderRecovery } from '../api/store-actions/order-recovery';
import { loadOrderSubmission } from '../checkout/lazy-loaders';
import { libraryEnvironment } from '../core/config/environment';
import { lazy } from '../core/lazy';
import { provideSavedState } from '../core/state/persistence/persist-store';
import { provideAppStore } from '../core/state/provide-app-store';
import { prefersReducedMotion } from '../shared/animation/reduced-motion';
import { FirstPageFloor } from '../shared/overlays/first-page-floor';
import { ChunkLoadErrors } from '../shared/shell/chunk-load-errors';
import { appRoutes } from './app.routes';
import { areaServices } from './area-services';
import { provideIonic } from './provide-ionic';
import { StartupLoader } from './start-up/startup-loader';

export const appConfig: ApplicationConfig = {
  providers: [
    provideIonic({ mode: 'md', useSetInputAPI: true, animated: !prefersReducedMotion() }),
    { provide: RouteReuseStrategy, useClass: IonicRouteStrategy },
    { provide: LocationStrategy, useExisting: FirstPageFloor },
    provideRouter(
      appRoutes,
      // A page whose guard refuses a step back stays, and so does its place in the history.
      withRouterConfig({
        canceledNavigationResolution: 'computed',
        resolveNavigationPromiseOnError: true,
      }),
      // The code of a page comes with its first visit, and a weak connection can lose it.
      withNavigationErrorHandler(({ url }) => {
        // Without a page to go on with, index.html offers to try again.
        if (!inject(Router).navigated) {
          dispatchEvent(new Event('firstpagelost'));
          return;
        }
        inject(ChunkLoadErrors).tellOfPage(url);
      }),
      withInMemoryScrolling({ anchorScrolling: 'enabled' }),
      // The phone app chooses its first page by itself, and nothing may lie below that.
      ...(libraryEnvironment.isMobileApp ? [withDisabledInitialNavigation()] : []),
    ),
    provideAppStore(),
    // The next one at a kiosk is another guest.
    libraryEnvironment.isKiosk ? [] : provideSavedState(),
    provideApi(),
    areaServices,
    { provide: OrderRecovery, useFactory: orderRecovery },
    provideAppInitializer(() => inject(StartupLoader).load()),
  ],
};

/** Checkout finds it, and is loaded when there may be one. */
function orderRecovery(): OrderRecovery {
  const submission = lazy(loadOrderSubmission);
  return { find: async () => (await submission()).find() };
}
