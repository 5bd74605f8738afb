import { inject, Injectable } from '@angular/core';
import { CuvelLoyaltyProvider } from '../../core/loyalty/cuvel-loyalty-provider';
import * as storeActions from '../../core/state/app-state/app-state.actions';
import { StoreHandle } from '../../core/state/root-state';
import { CuvelSSOProvider } from '../../core/user/cuvel-sso-provider';
import { AlertActions } from './alert-actions';
import { AuthenticationActions } from './authentication-actions';
import { BasketActions } from './basket-actions';
import { BasketRebuildActions } from './basket-rebuild-actions';
import { BasketSettingsActions } from './basket-settings-actions';
import { BasketTransferActions } from './basket-transfer-actions';
import { CheckoutActions } from './checkout-actions';
import { ContactActions } from './contact-actions';
import { ContentActions } from './content-actions';
import { DiscountActions } from './discount-actions';
import { createFacade, methodsOf, dispatchersOf } from './create-facade';
import { FailureActions } from './failure-actions';
import { FavoriteActions } from './favorite-actions';
import { SiteTransferActions } from './site-transfer-actions';
import { LocationActions } from './location-actions';
import { LocationSearchActions } from './location-search-actions';
import { LoyaltyActions } from './loyalty-actions';
import { OrderStartActions } from './order-start-actions';
import { PasswordActions } from './password-actions';
import { PlacedOrderActions } from './placed-order-actions';
import { ProfileActions } from './profile-actions';
import { SessionActions } from './session-actions';
import { SignUpActions } from './sign-up-actions';
import { UserDataActions } from './user-data-actions';

/**
 * All actions of the app in one class, as tests call them. Pages inject the class of a single
 * action instead and load less code. Add each new action to this list.
 */
@Injectable({ providedIn: 'root' })
export class AppStateActions extends createFacade(
  methodsOf(FailureActions, 'handleActionError', 'clearErrors', 'appendError', 'appendErrors'),
  methodsOf(
    LocationSearchActions,
    'getLocations',
    'setSearchLocation',
    'getAllLocations',
    'getLocationsByAddress',
    'clearLocations',
  ),
  methodsOf(
    LocationActions,
    'getLocation',
    'refreshLocation',
    'setLocation',
    'getMenu',
    'getGlobalMenu',
    'getModifiers',
  ),
  methodsOf(
    OrderStartActions,
    'createBasket',
    'createBasketFromOrder',
    'createReorderBasket',
    'switchToReorder',
  ),
  methodsOf(BasketTransferActions, 'transferBasket'),
  methodsOf(BasketRebuildActions, 'initializeBasket'),
  methodsOf(
    BasketActions,
    'addToBasket',
    'updateInBasket',
    'setQuantity',
    'refreshLines',
    'deleteFromBasket',
    'getBasket',
    'validateBasket',
    'refreshBasket',
    'clearBasket',
  ),
  methodsOf(
    BasketSettingsActions,
    'setDeliveryMode',
    'makePickup',
    'makeCurbside',
    'setDeliveryAddress',
    'setDispatchAddress',
    'makeDelivery',
    'makeDispatch',
    'setDeliveryInstructions',
    'setAsap',
    'setTimeWanted',
    'setCustomField',
    'deleteCustomField',
  ),
  methodsOf(
    DiscountActions,
    'applyTip',
    'applyCoupon',
    'removeCoupon',
    'applyRewards',
    'applyReward',
    'removeReward',
  ),
  methodsOf(
    AuthenticationActions,
    'authenticate',
    'getOrCreateFromSocial',
    'authSuccess',
    'migrateUser',
    'refreshAuthentication',
    'getCognitoUser',
  ),
  methodsOf(SignUpActions, 'createUser', 'createUserFromOrder'),
  methodsOf(CuvelSSOProvider, 'verifyUser'),
  methodsOf(SiteTransferActions, 'authenticateWithSocial', 'siteTransferAuth', 'tokenSwap'),
  methodsOf(
    PasswordActions,
    'updatePassword',
    'forgotPassword',
    'confirmForgotPassword',
    'resendConfirmationCode',
  ),
  methodsOf(ProfileActions, 'updateUser'),
  methodsOf(
    ContactActions,
    'getContactOptions',
    'getContactDetails',
    'updateContactOptions',
    'updateContactDetails',
  ),
  methodsOf(LoyaltyActions, 'getRewards', 'getWalletRewards'),
  methodsOf(
    CuvelLoyaltyProvider,
    'getLoyaltyRewards',
    'getPurchasableRewards',
    'purchaseReward',
    'getLoyaltyHistory',
  ),
  methodsOf(CheckoutActions, 'checkout', 'findOrder'),
  methodsOf(SessionActions, 'refreshCuvelUser', 'userLoggedOut', 'clearAuthentication'),
  methodsOf(
    UserDataActions,
    'getUserAddresses',
    'deleteUserDeliveryAddress',
    'getUserBillingAccounts',
    'deleteUserBillingAccount',
  ),
  methodsOf(
    FavoriteActions,
    'getUserFavoriteLocations',
    'addFavoriteLocation',
    'deleteFavoriteLocation',
    'getFavoriteOrders',
    'addFavoriteBasket',
    'addFavoriteOrder',
    'deleteFavoriteOrder',
    'getSavedProducts',
    'addSavedProduct',
    'deleteSavedProduct',
  ),
  methodsOf(
    PlacedOrderActions,
    'getRecentOrders',
    'refreshOrder',
    'modifyRecentOrder',
    'cancelRecentOrder',
    'sendCurbsideArrivalEventToAPI',
    'submitManualFire',
  ),
  methodsOf(AlertActions, 'openAlertModalWith', 'openModalWithErrors'),
  methodsOf(ContentActions, 'getWelcomeModal', 'getContentImage', 'getModalPopup'),
  // These only dispatch to the store. If you need just one of them, dispatch it yourself.
  dispatchersOf({
    clearSelectedLocation: () => storeActions.setLocation(),
    setActiveDrawerLocation: storeActions.activeDrawerLocation,
    toggleLocationDrawer: storeActions.toggleLocationDrawer,
    addGuestAddress: storeActions.addGuestAddress,
    setMap: storeActions.setMap,
    clearProduct: () => storeActions.setProduct(),
    setCategoryRedirect: storeActions.setCategoryRedirect,
    clearCategoryRedirect: () => storeActions.setCategoryRedirect(),
    setProductRedirect: storeActions.setProductRedirect,
    clearProductRedirect: () => storeActions.setProductRedirect(),
    setBasket: storeActions.setBasket,
    setBasketWasValidated: storeActions.basketValidated,
    clearNonTransferable: storeActions.clearNonTransferable,
    setPushTokens: storeActions.pushTokens,
    setDeclinedToOpenApp: storeActions.declinedToOpenApp,
    setMobileAppSettings: storeActions.mobileAppSettings,
    setCurrent: storeActions.setCurrent,
    setRedirect: storeActions.setRedirect,
    viewedRewards: storeActions.viewedRewards,
    viewedChallengeTab: (viewed = true) => storeActions.viewedChallengeTab(viewed),
    setDashboardSeen: storeActions.setDashboardSeen,
    setOrderVolumeErrorMoment: storeActions.setOrderVolumeErrorMoment,
    setKountSessionId: storeActions.kountSession,
    setPendingAccountConfirmation: storeActions.pendingAccountConfirmation,
    setRiddleInTheDark: storeActions.setRiddleInTheDark,
    openAlertModal: storeActions.openAlertModal,
    closeAlertModal: storeActions.closeAlertModal,
    confirmAlert: storeActions.confirmAlert,
    discardAlert: storeActions.discardAlert,
    shownModal: storeActions.shownModal,
    setFavoriteName: storeActions.setFavoriteName,
    viewedConfirmationPage: (viewed = true) => storeActions.confirmationPageViewed(viewed),
  }),
) {
  private readonly store = inject(StoreHandle);

  getStore(): StoreHandle {
    return this.store;
  }
}
