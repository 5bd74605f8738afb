import { createReducer, on } from '@ngrx/store';
import { Basket } from '../../basket/basket';
import { orderVolumeOf } from '../../basket/order-volume';
import { User } from '../../user/user';
import { setterReducers } from '../action-helpers';
import * as actions from './app-state.actions';
import { AppState, initialAppState, noAccount } from './app-state';

export const reduceAppState = createReducer(
  initialAppState,
  ...setterReducers<AppState>(actions),

  on(actions.basketTransfer, (state, { payload }) => ({
    ...state,
    basket: payload,
    itemsnottransferred: payload?.itemsnottransferred,
  })),
  on(actions.clearNonTransferable, (state) => ({ ...state, itemsnottransferred: undefined })),
  // The setter above saves the time, and this the order that was rejected.
  on(actions.setOrderVolumeErrorMoment, (state) => ({
    ...state,
    rejectedOrderVolume: orderVolumeOf(state.basket),
  })),
  on(actions.setBasketHandoffMode, (state, { payload }) => ({
    ...state,
    basket: state.basket && new Basket({ ...state.basket, deliverymode: payload }),
  })),
  on(actions.addRecent, (state, { payload }) => ({
    ...state,
    recent: payload ? [...(state.recent ?? []), payload] : state.recent,
  })),
  on(actions.addGuestAddress, (state, { payload }) => {
    const known = state.addressesGuest ?? [];
    const isNew = payload && !known.some((address) => address.equals(payload));
    return { ...state, addressesGuest: isNew ? [payload, ...known] : known };
  }),
  on(actions.shownModal, (state, { payload }) => ({
    ...state,
    shownModals: [...(state.shownModals ?? []), ...(payload ? [payload] : [])],
  })),

  on(actions.openAlertModal, (state, { payload }) => ({
    ...state,
    openAlert: true,
    alertContent: payload,
  })),
  on(actions.closeAlertModal, (state) => ({ ...state, openAlert: false })),
  on(actions.confirmAlert, (state) => ({ ...state, confirmAlert: true })),
  on(actions.discardAlert, (state) => ({ ...state, confirmAlert: false })),

  on(actions.forgetUser, (state) => ({
    ...state,
    ...noAccount,
    // Signed-out guests have these too and keep them when they sign in.
    ...(state.authentication && { addressesGuest: undefined, curbsideArrivalOrders: undefined }),
  })),
  on(actions.userLoggedOut, (state) => ({ ...state, logout: true })),
  on(actions.setDefaultTip, (state) => ({ ...state, defaultTip: true, userTip: false })),
  on(actions.setUserTip, (state) => ({ ...state, defaultTip: false, userTip: true })),
  on(actions.setDashboardSeen, (state) =>
    state.authentication
      ? { ...state, authentication: new User({ ...state.authentication, dashboardseen: true }) }
      : state,
  ),
);
