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
import { HistoryBuffer } from '../shared/overlays/history-buffer';
import { ChunkLoadErrors } from '../shared/shell/chunk-load-errors';
import { appRoutes } from './app.routes';
import { areaServices } from './area-services';
import { provideIonic } from './provide-ionic';
import { StartupLoader } from './start-up/startup-loader';

export const appConfig: ApplicationConfig = {
  providers: [
    provideIonic({ mode: 'md', useSetInputAPI: true, animated: !prefersReducedMotion() }),
    { provide: RouteReuseStrategy, useClass: IonicRouteStrategy },
    { provide: LocationStrategy, useExisting: HistoryBuffer },
    provideRouter(
      appRoutes,
      // If a guard rejects a browser step back, restore the history entry of the page that stays
      // open.
      withRouterConfig({
        canceledNavigationResolution: 'computed',
        resolveNavigationPromiseOnError: true,
      }),
      // Pages are lazy-loaded, which can fail on a weak connection.
      withNavigationErrorHandler(({ url }) => {
        // If this would be the first page, there is no screen for a toast: index.html offers a
        // reload.
        if (!inject(Router).navigated) {
          dispatchEvent(new Event('firstpagelost'));
          return;
        }
        inject(ChunkLoadErrors).handlePageFailure(url);
      }),
      withInMemoryScrolling({ anchorScrolling: 'enabled' }),
      // The phone app picks its first page itself, which must be the first entry of the history.
      ...(libraryEnvironment.isMobileApp ? [withDisabledInitialNavigation()] : []),
    ),
    provideAppStore(),
    // A kiosk restores nothing, because its next guest is another person.
    libraryEnvironment.isKiosk ? [] : provideSavedState(),
    provideApi(),
    areaServices,
    { provide: OrderRecovery, useFactory: orderRecovery },
    provideAppInitializer(() => inject(StartupLoader).load()),
  ],
};

/** Loads checkout, which implements the recovery, on the first call. */
function orderRecovery(): OrderRecovery {
  const submission = lazy(loadOrderSubmission);
  return { find: async () => (await submission()).recoverOrder() };
}
