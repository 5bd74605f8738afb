/*
 * Stores the last command to the map, true for the device's position and false for all
 * restaurants, undefined before the first one.
 */
import { createReducer } from '@ngrx/store';
import { setterReducers, createSetterFor } from '../action-helpers';
import type { LocationState } from './location-state';

const createSetter = createSetterFor<LocationState>();

export const requestFlyToLocation = createSetter('REQUEST_FLY_TO_LOCATION', 'requestFlyToLocation');

export const reduceLocationState = createReducer<LocationState>(
  {},
  ...setterReducers<LocationState>({ requestFlyToLocation }),
);
