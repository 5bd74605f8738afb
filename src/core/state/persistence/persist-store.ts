import type { Provider } from '@angular/core';
import { ActionReducer, createAction, INIT, META_REDUCERS } from '@ngrx/store';
import type { RootState } from '../root-state';
import { hasNewUser } from './belongings';
import { savedFields, valueOf } from './saved-fields';
import { SavedState } from './saved-state';

/** Loads what other tabs saved about the bag, such as a payment, a tip or a group order. */
export const catchUpWithTabs = createAction('CATCH_UP_WITH_TABS');

/** Saves the fields of `savedFields` when they change, and restores them at the start. */
function persistStore(reducer: ActionReducer<RootState>): ActionReducer<RootState> {
  const savedState = new SavedState();
  return (previous, action) => {
    const state = reducer(previous, action);
    if (!previous || action.type === INIT) return savedState.restore(state);
    if (action.type === catchUpWithTabs.type) return savedState.catchUp(state);
    const isNewUser = hasNewUser(previous, state);
    const changed = savedFields.filter(
      (field) =>
        valueOf(state, field) !== valueOf(previous, field) ||
        // Overwrite the previous user's data, which another tab may have saved.
        (isNewUser && field.owner !== 'device'),
    );
    if (changed.length) savedState.scheduleSave(state, changed);
    return state;
  };
}

/** Separate from `provideAppStore()`, so that tests don't share saved data. */
export function provideSavedState(): Provider {
  return { provide: META_REDUCERS, multi: true, useValue: persistStore };
}
