import { ActionReducer, createAction } from '@ngrx/store';
import { libraryEnvironment } from '../../config/environment';
import { hasPasswords } from '../../user/auth-provider-type';
import type { User } from '../../user/user';
import { basketTransfer } from '../app-state/app-state.actions';
import type { RootState } from '../root-state';
import { Belonging, savedFields } from './saved-fields';

/** What somebody still has on this device whose sign-in has ended. */
export interface LeftBehind {
  by: Pick<User, 'userguid' | 'email'>;
  belongings: Belonging[];
}

/** Whoever signs out by themselves leaves nothing to the next one at the device. */
export const clearBelongings = createAction('CLEAR_BELONGINGS');

/** What tells a belonging from the next of its kind. */
const idOf: Record<Belonging, (state: RootState) => unknown> = {
  basket: ({ appState: { basket }, localAppState: { groupOrder } }) => {
    const isAnybodys = basket?.isEmpty() && !basket.deliveryaddress && !groupOrder;
    return isAnybodys ? undefined : basket?.id;
  },
  lastSessionOrder: ({ appState }) => appState.lastSessionOrder?.orderResponse?.id,
  waitlistDetails: ({ localAppState }) => localAppState.waitlistDetails?.id,
};
const everything = Object.keys(idOf) as Belonging[];

/**
 * Keeps apart the people who share a device. A sign-in can run out at any moment: what its person has
 * here stays when they come back, and goes when another person signs in.
 */
export function keepPeopleApart(reducer: ActionReducer<RootState>): ActionReducer<RootState> {
  return (before, action) => {
    const state = reducer(before, action);
    if (action.type === clearBelongings.type) return without(everything, state);
    const { authentication: user } = state.appState;
    const left = before && leftBehind(before, user);
    if (!left) return state;
    if (user) return without(user.userguid === left.by.userguid ? [] : left.belongings, state);

    // What a guest has begun since is their own; a transfer only takes the food elsewhere.
    const isNew = (belonging: Belonging) => {
      const id = idOf[belonging](state);
      return id && id !== idOf[belonging](before) && action.type !== basketTransfer.type;
    };
    if (left === state.localAppState.leftBehind && !left.belongings.some(isNew)) return state;
    const belongings = left.belongings.filter((belonging) => !isNew(belonging));
    return note({ ...left, belongings }, state);
  };
}

function leftBehind({ appState, localAppState }: RootState, user?: User): LeftBehind | undefined {
  const { authentication: former } = appState;
  // Where people sign in by phone, one without a number has never finished signing up: the guest is
  // still the same.
  const isMember = former && (former.phone || hasPasswords(libraryEnvironment));
  const isStill = user && user.userguid === former?.userguid;
  if (!isMember || isStill) return localAppState.leftBehind;
  return { by: { userguid: former.userguid, email: former.email }, belongings: everything };
}

function without(belongings: Belonging[], state: RootState): RootState {
  const rest = note(undefined, { ...state, appState: { ...state.appState } });
  for (const { slice, name, personal } of savedFields) {
    const goes = personal && belongings.includes(personal);
    if (goes) Object.assign(rest[slice], { [name]: undefined });
  }
  return rest;
}

function note(leftBehind: LeftBehind | undefined, state: RootState): RootState {
  return { ...state, localAppState: { ...state.localAppState, leftBehind } };
}
