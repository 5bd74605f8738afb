import { createAction, createReducer, on } from '@ngrx/store';
import { carries, fieldsOf } from '../fact';
import type { LocationState } from './location-state';

/** The methods of `LocationStateActions`. */
export const commands = {
  requestFlyToLocation: createAction('REQUEST_FLY_TO_LOCATION', carries<boolean>()),
};

export const reduceLocationState = createReducer<LocationState>(
  {},
  on(commands.requestFlyToLocation, fieldsOf<LocationState>()('requestFlyToLocation')),
);
