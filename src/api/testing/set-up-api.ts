import { HttpBackend } from '@angular/common/http';
import { Provider } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { ENVIRONMENT, libraryEnvironment } from '../../core/config/environment';
import { Environment } from '../../core/config/environment.type';
import { authenticate, authenticateOauth } from '../../core/state/app-state/app-state.actions';
import { provideAppStore } from '../../core/state/provide-app-store';
import { StoreHandle } from '../../core/state/root-state';
import { OAuthToken } from '../../core/user/oauth-token';
import { User } from '../../core/user/user';
import { provideApi } from '../provide-api';
import { FakeServer } from './fake-server';

/** Sets up the request layer with a new store and a fake server. */
export function setUpFakeApi(settings: Partial<Environment> = {}): FakeServer {
  const server = new FakeServer();
  setUpApi(settings, [{ provide: HttpBackend, useValue: server }]);
  return server;
}

/** Sets up the request layer with a new store and empty browser storage. */
export function setUpApi(settings: Partial<Environment>, providers: Provider[] = []): void {
  // Don't log the errors that tests cause on purpose.
  libraryEnvironment.loggerLevels = 'none';
  localStorage.clear();
  sessionStorage.clear();
  TestBed.configureTestingModule({
    providers: [
      provideAppStore(),
      provideApi(),
      { provide: ENVIRONMENT, useValue: { ...libraryEnvironment, ...settings } },
      providers,
    ],
  });
}

/** Stores a user, as a sign-in does. Without a user, signs out. */
export function signInAs(user?: User): void {
  const store = TestBed.inject(StoreHandle);
  store.dispatch(authenticateOauth(user?.authToken && new OAuthToken(user.authToken)));
  store.dispatch(authenticate(user));
}
