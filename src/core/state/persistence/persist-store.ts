import type { Provider } from '@angular/core';
import { ActionReducer, INIT, META_REDUCERS } from '@ngrx/store';
import type { RootState } from '../root-state';
import { savedFields, valueOf } from './saved-fields';
import { SavedState } from './saved-state';

/** Lets the signed-in user, the basket, the restaurant and the like survive a restart of the app. */
function persistStore(reducer: ActionReducer<RootState>): ActionReducer<RootState> {
  const savedState = new SavedState();
  return (previous, action) => {
    const state = reducer(previous, action);
    if (!previous || action.type === INIT) return savedState.restore(state);
    if (savedFields.some((field) => valueOf(state, field) !== valueOf(previous, field))) {
      savedState.saveSoon(state);
    }
    return state;
  };
}

/** Beside `provideAppStore()`: tests go without it, so that none finds what another has left. */
export function provideSavedState(): Provider {
  return { provide: META_REDUCERS, multi: true, useValue: persistStore };
}
