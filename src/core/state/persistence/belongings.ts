import type { ActionReducer } from '@ngrx/store';
import { Basket } from '../../basket/basket';
import { libraryEnvironment } from '../../config/environment';
import { isHosting } from '../../group-order/group-order';
import { isPaymentPending } from '../../payment/is-payment-pending';
import { hasPasswords } from '../../user/auth-provider-type';
import type { User } from '../../user/user';
import { basketTransfer, userLoggedOut } from '../app-state/app-state.actions';
import type { RootState } from '../root-state';
import { Belonging, savedFields, clearFields } from './saved-fields';

/** Data that a signed-out user still has on this device. */
export interface LeftBehind {
  by: Pick<User, 'userguid' | 'email'>;
  belongings: Belonging[];
}

/** Returns an id that changes when the guest starts a new bag, order or party. */
const idOf: Record<Belonging, (state: RootState) => unknown> = {
  basket: ({ appState: { basket }, localAppState: { groupOrder } }) => {
    const isUntouched = basket?.isEmpty() && !basket.deliveryaddress && !groupOrder;
    return isUntouched ? undefined : basket?.id;
  },
  lastSessionOrder: ({ appState }) => appState.lastSessionOrder?.orderResponse?.id,
  waitlistDetails: ({ localAppState }) => localAppState.waitlistDetails?.id,
};
const allBelongings = Object.keys(idOf) as Belonging[];

/**
 * Separates the data of users who share a device. After signing out (or when the session expires),
 * a user's data stays for their return. It's removed when another user signs in. After a log-out,
 * the bag belongs to the guest, and the last order and the delivery address are removed or hidden
 * at once (`SessionActions`).
 */
export function separateUserData(reducer: ActionReducer<RootState>): ActionReducer<RootState> {
  return (before, action) => {
    const state = reducer(before, action);
    const { authentication: user } = state.appState;
    const left = before && leftBehind(before, user);
    if (!left) return state;
    if (user) {
      const isTheirs = (owner: string) => left.belongings.some((belonging) => belonging === owner);
      const theirFields = savedFields.filter(({ owner }) => isTheirs(owner));
      return withLeftBehind(
        undefined,
        hasNewUser(before, state) ? clearFields(theirFields, state) : state,
      );
    }

    // Anything started after signing out belongs to the guest. A transfer only moves the old food
    // to another restaurant.
    const isNew = (belonging: Belonging) => {
      const id = idOf[belonging](state);
      return id && id !== idOf[belonging](before) && action.type !== basketTransfer.type;
    };
    const isReleased = (belonging: Belonging) =>
      belonging === 'basket' && action.type === userLoggedOut.type && !needsUser(state);
    const isGuests = (belonging: Belonging) => isNew(belonging) || isReleased(belonging);
    if (left === state.localAppState.leftBehind && !left.belongings.some(isGuests)) return state;
    const belongings = left.belongings.filter((belonging) => !isGuests(belonging));
    return withLeftBehind({ ...left, belongings }, state);
  };
}

/**
 * Whether the bag still belongs to the user who signed out: a group order has the names and food of
 * their friends, and a payment without a response may have ordered the bag already.
 */
function needsUser({ appState, localAppState }: RootState): boolean {
  return !!localAppState.groupOrder || isPaymentPending(appState.basket, appState);
}

/**
 * Hides the address of a host who is signed out. Their friends can see it, but the next person at
 * this device can't.
 */
export function hideHostAddress(reducer: ActionReducer<RootState>): ActionReducer<RootState> {
  return (before, action) => {
    const state = reducer(before, action);
    const { basket, authentication } = state.appState;
    if (!basket?.deliveryaddress || authentication || !isHosting(state)) return state;
    const withoutAddress = new Basket({ ...basket, deliveryaddress: undefined });
    return { ...state, appState: { ...state.appState, basket: withoutAddress } };
  };
}

/** Whether a different user than the last one signed in. */
export function hasNewUser(
  before: RootState,
  { appState: { authentication: user } }: RootState,
): boolean {
  const left = leftBehind(before, user);
  return !!user && !!left && user.userguid !== left.by.userguid;
}

/**
 * Whether a user has finished signing up. In builds with phone sign-in, this takes a phone number.
 */
export function isMember({ phone }: User): boolean {
  return !!phone || hasPasswords(libraryEnvironment);
}

function leftBehind({ appState, localAppState }: RootState, user?: User): LeftBehind | undefined {
  const { authentication: former } = appState;
  const isSameUser = user && user.userguid === former?.userguid;
  if (!former || !isMember(former) || isSameUser) return localAppState.leftBehind;
  return { by: { userguid: former.userguid, email: former.email }, belongings: allBelongings };
}

function withLeftBehind(leftBehind: LeftBehind | undefined, state: RootState): RootState {
  return { ...state, localAppState: { ...state.localAppState, leftBehind } };
}
