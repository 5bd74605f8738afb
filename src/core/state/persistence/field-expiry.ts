import { type Action, type ActionReducer, createAction } from '@ngrx/store';
import { setBasket } from '../app-state/app-state.actions';
import type { RootState } from '../root-state';
import { type ExpiryEvent, savedFields, clearFields } from './saved-fields';

/** Clears unfinished tasks, such as a sign-in, after the guest was away for a while. */
export const beginVisit = createAction('BEGIN_VISIT');

const hasHappened: Record<
  ExpiryEvent,
  (before: RootState, state: RootState, action: Action) => boolean
> = {
  // Not for `basketTransfer`, which moves the same food to a new basket.
  bag: (before, { appState: { basket } }, { type }) =>
    type === setBasket.type && basket?.id !== before.appState.basket?.id,
  // The store gets a new group order before its basket, so only a basket change counts.
  'group order': (_, { appState, localAppState: { groupOrder } }, { type }) =>
    type === setBasket.type && !!groupOrder && groupOrder.basket?.id !== appState.basket?.id,
  'log-out': (before, { appState }) => !!before.appState.authentication && !appState.authentication,
  visit: (_before, _state, { type }) => type === beginVisit.type,
};
const expiryEvents = Object.keys(hasHappened) as ExpiryEvent[];

/**
 * Clears saved fields when one of their `expiresOn` events happens. `separateUserData()` handles a
 * change of users.
 */
export function expireFields(reducer: ActionReducer<RootState>): ActionReducer<RootState> {
  return (before, action) => {
    const state = reducer(before, action);
    const happened = before
      ? expiryEvents.filter((end) => hasHappened[end](before, state, action))
      : [];
    if (!happened.length) return state;
    const isExpired = (end: ExpiryEvent) => happened.includes(end);
    return clearFields(
      savedFields.filter(({ expiresOn }) => expiresOn?.some(isExpired)),
      state,
    );
  };
}
