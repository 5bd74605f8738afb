import { createReducer } from '@ngrx/store';
import { fieldsSetBy, setsIn } from '../action-helpers';
import type { LocationState } from './location-state';

const sets = setsIn<LocationState>();

export const requestFlyToLocation = sets('REQUEST_FLY_TO_LOCATION', 'requestFlyToLocation');

export const reduceLocationState = createReducer<LocationState>(
  {},
  ...fieldsSetBy<LocationState>({ requestFlyToLocation }),
);
