import { HttpBackend } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import { Action, provideStore } from '@ngrx/store';
import { provideApi } from '../provide-api';
import { PlayedServer } from './played-server';

/** The whole request layer on a new store; only the servers are played. */
export function playApi(): PlayedServer {
  const server = new PlayedServer();
  localStorage.clear();
  sessionStorage.clear();
  TestBed.configureTestingModule({
    providers: [
      provideStore({ appState: reduceSignIn }),
      provideApi(),
      { provide: HttpBackend, useValue: server },
    ],
  });
  return server;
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
