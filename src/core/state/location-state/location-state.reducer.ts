import { createAction, createReducer, on } from '@ngrx/store';
import { carries, fieldsOf } from '../fact';
import type { LocationState } from './location-state';

export const requestFlyToLocation = createAction('REQUEST_FLY_TO_LOCATION', carries<boolean>());

export const reduceLocationState = createReducer<LocationState>(
  {},
  on(requestFlyToLocation, fieldsOf<LocationState>()('requestFlyToLocation')),
);
