import { createReducer, on } from '@ngrx/store';
import { setBasket } from '../app-state/app-state.actions';
import { fieldsSetBy } from '../action-helpers';
import * as actions from './local-app-state.actions';
import type { LocalAppState } from './local-app-state';

export const reduceLocalAppState = createReducer<LocalAppState>(
  { loading: false },
  ...fieldsSetBy<LocalAppState>(actions),
  // What was chosen for one order is nobody's wish for the next.
  on(setBasket, (state, { payload }) =>
    payload ? state : { ...state, selectedOrderTime: undefined, orderWish: undefined },
  ),
);
