import { ApplicationConfig, inject, provideAppInitializer } from '@angular/core';
import {
  provideRouter,
  RouteReuseStrategy,
  withInMemoryScrolling,
  withRouterConfig,
} from '@angular/router';
import { IonicRouteStrategy } from '@ionic/angular/ionic-route-strategy';
import { provideApi } from '../api/provide-api';
import { provideSavedState } from '../core/state/persistence/persist-store';
import { provideAppStore } from '../core/state/provide-app-store';
import { appRoutes } from './app.routes';
import { provideIonic } from './provide-ionic';
import { StartupLoader } from './start-up/startup-loader';

export const appConfig: ApplicationConfig = {
  providers: [
    provideIonic({ mode: 'md', useSetInputAPI: true }),
    { provide: RouteReuseStrategy, useClass: IonicRouteStrategy },
    provideRouter(
      appRoutes,
      // A page whose guard refuses a step back stays, and so does its place in the history.
      withRouterConfig({ canceledNavigationResolution: 'computed' }),
      withInMemoryScrolling({ anchorScrolling: 'enabled' }),
    ),
    provideAppStore(),
    provideSavedState(),
    provideApi(),
    provideAppInitializer(() => inject(StartupLoader).load()),
  ],
};
