import { ApplicationConfig } from '@angular/core';
import {
  provideRouter,
  RouteReuseStrategy,
  withInMemoryScrolling,
  withRouterConfig,
} from '@angular/router';
import { IonicRouteStrategy, provideIonicAngular } from '@ionic/angular';
import { provideApi } from '../api/provide-api';
import { provideSavedState } from '../core/state/persistence/persist-store';
import { provideAppStore } from '../core/state/provide-app-store';
import { appRoutes } from './app.routes';

export const appConfig: ApplicationConfig = {
  providers: [
    provideIonicAngular({ mode: 'md', useSetInputAPI: true }),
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
  ],
};
