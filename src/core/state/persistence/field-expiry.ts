import { type Action, type ActionReducer, createAction } from '@ngrx/store';
import { setBasket } from '../app-state/app-state.actions';
import type { RootState } from '../root-state';
import { type End, savedFields, without } from './saved-fields';

/** The guest was away for a while. What they were about to do then is nobody's wish any more. */
export const beginVisit = createAction('BEGIN_VISIT');

const hasCome: Record<End, (before: RootState, state: RootState, action: Action) => boolean> = {
  // The state gets a group order before its basket.
  'group order': (_, { appState, localAppState: { groupOrder } }, { type }) =>
    type === setBasket.type && !!groupOrder && groupOrder.basket?.id !== appState.basket?.id,
  'log-out': (before, { appState }) => !!before.appState.authentication && !appState.authentication,
  visit: (_before, _state, { type }) => type === beginVisit.type,
};
const ends = Object.keys(hasCome) as End[];

/** The one place that ends what is saved, as the table says. Other people's things go in `keepPeopleApart()`. */
export function expireFields(reducer: ActionReducer<RootState>): ActionReducer<RootState> {
  return (before, action) => {
    const state = reducer(before, action);
    const come = before ? ends.filter((end) => hasCome[end](before, state, action)) : [];
    if (!come.length) return state;
    const isOver = (end: End) => come.includes(end);
    return without(
      savedFields.filter(({ endsWith }) => endsWith?.some(isOver)),
      state,
    );
  };
}
