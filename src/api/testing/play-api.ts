import { HttpBackend } from '@angular/common/http';
import { Provider } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { Action, provideStore } from '@ngrx/store';
import { ENVIRONMENT, libraryEnvironment } from '../../core/config/environment';
import { Environment } from '../../core/config/environment.type';
import { provideApi } from '../provide-api';
import { PlayedServer } from './played-server';

/** The whole request layer on a new store; only the servers are played. */
export function playApi(settings: Partial<Environment> = {}): PlayedServer {
  const server = new PlayedServer();
  openApi(settings, [{ provide: HttpBackend, useValue: server }]);
  return server;
}

/** The whole request layer on a new store, in a new browser. */
export function openApi(settings: Partial<Environment>, providers: Provider[] = []): void {
  // The failures that a test plays are no news.
  libraryEnvironment.loggerLevels = 'none';
  localStorage.clear();
  sessionStorage.clear();
  TestBed.configureTestingModule({
    providers: [
      provideStore({ appState: reduceSignIn }),
      provideApi(),
      { provide: ENVIRONMENT, useValue: { ...libraryEnvironment, ...settings } },
      providers,
    ],
  });
}

const fields: Record<string, string> = {
  AUTHENTICATE: 'authentication',
  AUTHENTICATE_OAUTH: 'authenticationOauth',
  SET_BASKET: 'basket',
  SET_LOCATION: 'selectedLocation',
};

function reduceSignIn(state: object = {}, action: Action & { payload?: unknown }): object {
  const field = fields[action.type];
  return field ? { ...state, [field]: action.payload } : state;
}
