/*
 * Builds the root reducer from four slice reducers, one per field of RootState, and wraps it in
 * four meta-reducers. NgRx composes these from the right, so hideHostAddress is outermost: an
 * action passes through the list from left to right, and the resulting state comes back from right
 * to left.
 */
import { EnvironmentProviders } from '@angular/core';
import { ActionReducer, provideStore } from '@ngrx/store';
import { reduceAppState } from './app-state/app-state.reducer';
import { reduceEventState } from './event-state/event-state.reducer';
import { reduceLocalAppState } from './local-app-state/local-app-state.reducer';
import { reduceLocationState } from './location-state/location-state.reducer';
import { hideHostAddress, separateUserData } from './persistence/belongings';
import { expireFields } from './persistence/field-expiry';
import { reviveStoreModels } from './persistence/revive-store-models';
import type { RootState } from './root-state';

/**
 * Provides the store. Its records refer to each other and get linked later, so they can't be
 * frozen.
 */
export function provideAppStore(): EnvironmentProviders {
  return provideStore(
    {
      appState: reduceAppState,
      eventState: reduceEventState,
      localAppState: reduceLocalAppState,
      locationState: reduceLocationState,
    },
    {
      metaReducers: [hideHostAddress, separateUserData, expireFields, reviveModels],
      runtimeChecks: { strictActionImmutability: false, strictStateImmutability: false },
    },
  );
}

/**
 * Being last in the list, this wraps the slice reducers directly, so the other meta-reducers get
 * the state that reviveStoreModels returns.
 */
function reviveModels(reducer: ActionReducer<RootState>): ActionReducer<RootState> {
  return (state, action) => reviveStoreModels(reducer(state, action));
}
