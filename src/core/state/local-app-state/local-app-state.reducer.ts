/*
 * Keeps the app's local state: the setters fill single fields, and a `setBasket` without a payload
 * also drops the chosen time and handoff wish.
 */
import { createReducer, on } from '@ngrx/store';
import { setBasket } from '../app-state/app-state.actions';
import { setterReducers } from '../action-helpers';
import * as actions from './local-app-state.actions';
import type { LocalAppState } from './local-app-state';

export const reduceLocalAppState = createReducer<LocalAppState>(
  { loading: false },
  ...setterReducers<LocalAppState>(actions),
  // Choices for one order don't apply to the next.
  on(setBasket, (state, { payload }) =>
    payload ? state : { ...state, selectedOrderTime: undefined, orderWish: undefined },
  ),
);
