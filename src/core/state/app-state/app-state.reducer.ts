import { createReducer, on } from '@ngrx/store';
import { Basket } from '../../basket/basket';
import { User } from '../../user/user';
import { fieldsOf } from '../fact';
import * as actions from './app-state.actions';
import { AppState, initialAppState } from './app-state';

const replaces = fieldsOf<AppState>();

export const reduceAppState = createReducer(
  initialAppState,
  on(actions.searchLocations, replaces('searchLocations')),
  on(actions.setLocation, replaces('selectedLocation')),
  on(actions.activeDrawerLocation, replaces('activeDrawerLocation')),
  on(actions.toggleLocationDrawer, replaces('isOpen')),
  on(actions.setMap, replaces('googleMap')),
  on(actions.setMenu, replaces('selectedMenu')),
  on(actions.setGlobalMenu, replaces('globalMenu')),
  on(actions.setProduct, replaces('selectedProductModifiers')),
  on(actions.setCategoryRedirect, replaces('categoryRedirect')),
  on(actions.setProductRedirect, replaces('productRedirect')),
  on(actions.setBasket, replaces('basket')),
  on(actions.setRefreshed, replaces('refreshed')),
  on(actions.basketValidated, replaces('basketWasValidated')),
  on(actions.setErrors, replaces('errors')),
  on(actions.authenticate, replaces('authentication')),
  on(actions.authenticateOauth, replaces('authenticationOauth')),
  on(actions.authenticateOauthLoyalty, replaces('authenticationOauthLoyalty')),
  on(actions.pendingAccountConfirmation, replaces('pendingAccountConfirmation')),
  on(actions.sessionmUser, replaces('sessionmUser')),
  on(actions.punchhUser, replaces('punchhUser')),
  on(actions.cognitoUser, replaces('cognitoUser')),
  on(actions.userContactOptions, replaces('contactOptions')),
  on(actions.userContactDetails, replaces('contactDetails')),
  on(actions.userAddresses, replaces('addresses')),
  on(actions.guestAddresses, replaces('addressesGuest')),
  on(actions.userBillingAccounts, replaces('billingAccounts')),
  on(actions.userFavoriteLocations, replaces('favoriteLocations')),
  on(actions.favoriteOrders, replaces('favoriteOrders')),
  on(actions.savedProducts, replaces('savedProducts')),
  on(actions.recent, replaces('recent')),
  on(actions.listRewards, replaces('rewards')),
  on(actions.loyaltyScheme, replaces('loyaltyScheme')),
  on(actions.loyaltyPoints, replaces('loyaltyPoints')),
  on(actions.walletRewards, replaces('walletRewards')),
  on(actions.purchasableRewards, replaces('purchasableRewards')),
  on(actions.setPunchhChallenges, replaces('loyaltyChallenges')),
  on(actions.setInboxMessages, replaces('inboxMessages')),
  on(actions.setHomepageBanner, replaces('homepageBanner')),
  on(actions.setFavoriteName, replaces('favoriteName')),
  on(actions.setRedirect, replaces('redirect')),
  on(actions.setCurrent, replaces('current')),
  on(actions.setUnansweredPayment, replaces('unansweredPayment')),
  on(actions.setLastSessionOrder, replaces('lastSessionOrder')),
  on(actions.setClubForm, replaces('lastSessionOrder')),
  on(actions.confirmationPageViewed, replaces('confirmationPageViewed')),
  on(actions.setTipIndex, replaces('tipIndex')),
  on(actions.markBasketTip, replaces('defaultTipAppliedTo')),
  on(actions.mobileAppSettings, replaces('mobileAppSettings')),
  on(actions.declinedToOpenApp, replaces('declinedToOpenApp')),
  on(actions.viewedRewards, replaces('viewedRewards')),
  on(actions.viewedChallengeTab, replaces('viewedChallengeTab')),
  on(actions.kountSession, replaces('kountSessionId')),
  on(actions.curbsideArrivalOrders, replaces('curbsideArrivalOrders')),
  on(actions.setRiddleInTheDark, replaces('riddleInTheDark')),
  on(actions.setOrderVolumeErrorMoment, replaces('orderVolumeErrorMoment')),
  on(actions.pushTokens, replaces('pushTokens')),

  on(actions.basketTransfer, (state, { payload }) => ({
    ...state,
    basket: payload,
    itemsnottransferred: payload?.itemsnottransferred,
  })),
  on(actions.clearNonTransferable, (state) => ({ ...state, itemsnottransferred: undefined })),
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

  on(actions.userLoggedOut, (state) => ({ ...state, logout: true })),
  on(actions.setDefaultTip, (state) => ({ ...state, defaultTip: true, userTip: false })),
  on(actions.setUserTip, (state) => ({ ...state, defaultTip: false, userTip: true })),
  on(actions.setDashboardSeen, (state) =>
    state.authentication
      ? { ...state, authentication: new User({ ...state.authentication, dashboardseen: true }) }
      : state,
  ),
);
