import type { Provider } from '@angular/core';
import { ActionReducer, createAction, INIT, META_REDUCERS } from '@ngrx/store';
import type { RootState } from '../root-state';
import { changesHands } from './belongings';
import { savedFields, valueOf } from './saved-fields';
import { SavedState } from './saved-state';

/** Brings what other tabs have made of the guest's bag: a payment, a tip, an order with friends. */
export const catchUpWithTabs = createAction('CATCH_UP_WITH_TABS');

/** Lets the signed-in user, the basket, the restaurant and the like survive a restart of the app. */
function persistStore(reducer: ActionReducer<RootState>): ActionReducer<RootState> {
  const savedState = new SavedState();
  return (previous, action) => {
    const state = reducer(previous, action);
    if (!previous || action.type === INIT) return savedState.restore(state);
    if (action.type === catchUpWithTabs.type) return savedState.catchUp(state);
    const isTakenOver = changesHands(previous, state);
    const changed = savedFields.filter(
      (field) =>
        valueOf(state, field) !== valueOf(previous, field) ||
        // Another tab may have written what this one does not know of.
        (isTakenOver && field.of !== 'device'),
    );
    if (changed.length) savedState.saveSoon(state, changed);
    return state;
  };
}

/** Beside `provideAppStore()`: tests go without it, so that none finds what another has left. */
export function provideSavedState(): Provider {
  return { provide: META_REDUCERS, multi: true, useValue: persistStore };
}
