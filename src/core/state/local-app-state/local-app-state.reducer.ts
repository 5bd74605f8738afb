import { createReducer, on } from '@ngrx/store';
import { setBasket } from '../app-state/app-state.actions';
import { fieldsSetBy } from '../fact';
import * as actions from './local-app-state.actions';
import type { LocalAppState } from './local-app-state';

export const reduceLocalAppState = createReducer<LocalAppState>(
  { loading: false },
  ...fieldsSetBy<LocalAppState>(actions),
  // What was chosen for one order is nobody's wish for the next.
  on(setBasket, (state, { payload }) =>
    payload ? state : { ...state, selectedOrderTime: undefined },
  ),
  // A group order, and the guest's part in it, last as long as its basket is the guest's.
  on(setBasket, (state, { payload }) =>
    !state.groupOrder || state.groupOrder.basket?.id === payload?.id
      ? state
      : {
          ...state,
          groupOrder: undefined,
          groupOrderParticipantName: undefined,
          ownLines: undefined,
        },
  ),
);
