import type { ActionReducer } from '@ngrx/store';
import { libraryEnvironment } from '../../config/environment';
import { hasPasswords } from '../../user/auth-provider-type';
import type { User } from '../../user/user';
import { basketTransfer } from '../app-state/app-state.actions';
import type { RootState } from '../root-state';
import { Belonging, savedFields, without } from './saved-fields';

/** What somebody still has on this device who is signed out. */
export interface LeftBehind {
  by: Pick<User, 'userguid' | 'email'>;
  belongings: Belonging[];
}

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
 * Keeps apart the people who share a device. Whoever signs out, or whose sign-in runs out, finds what
 * they have here when they come back; it goes when another person signs in. Only the last order of a
 * member goes with a log-out already.
 */
export function separateUserData(reducer: ActionReducer<RootState>): ActionReducer<RootState> {
  return (before, action) => {
    const state = reducer(before, action);
    const { authentication: user } = state.appState;
    const left = before && leftBehind(before, user);
    if (!left) return state;
    if (user) {
      const isTheirs = (owner: string) => left.belongings.some((belonging) => belonging === owner);
      const gone = savedFields.filter(({ of: owner }) => isTheirs(owner));
      return note(undefined, changesHands(before, state) ? without(gone, state) : state);
    }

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

/** Whether another person than the one before has signed in. */
export function changesHands(
  before: RootState,
  { appState: { authentication: user } }: RootState,
): boolean {
  const left = leftBehind(before, user);
  return !!user && !!left && user.userguid !== left.by.userguid;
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

function note(leftBehind: LeftBehind | undefined, state: RootState): RootState {
  return { ...state, localAppState: { ...state.localAppState, leftBehind } };
}
