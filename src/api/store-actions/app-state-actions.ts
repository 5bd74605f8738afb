import { inject, Injectable } from '@angular/core';
import { CuvelLoyaltyProvider } from '../../core/loyalty/cuvel-loyalty-provider';
import * as facts from '../../core/state/app-state/app-state.actions';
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
import { createFacade, methodsOf, tells } from './create-facade';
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
  tells({
    clearSelectedLocation: () => facts.setLocation(),
    setActiveDrawerLocation: facts.activeDrawerLocation,
    toggleLocationDrawer: facts.toggleLocationDrawer,
    addGuestAddress: facts.addGuestAddress,
    setMap: facts.setMap,
    clearProduct: () => facts.setProduct(),
    setCategoryRedirect: facts.setCategoryRedirect,
    clearCategoryRedirect: () => facts.setCategoryRedirect(),
    setProductRedirect: facts.setProductRedirect,
    clearProductRedirect: () => facts.setProductRedirect(),
    setBasket: facts.setBasket,
    setBasketWasValidated: facts.basketValidated,
    clearNonTransferable: facts.clearNonTransferable,
    setPushTokens: facts.pushTokens,
    setDeclinedToOpenApp: facts.declinedToOpenApp,
    setMobileAppSettings: facts.mobileAppSettings,
    setCurrent: facts.setCurrent,
    setRedirect: facts.setRedirect,
    viewedRewards: facts.viewedRewards,
    viewedChallengeTab: (viewed = true) => facts.viewedChallengeTab(viewed),
    setDashboardSeen: facts.setDashboardSeen,
    setOrderVolumeErrorMoment: facts.setOrderVolumeErrorMoment,
    setKountSessionId: facts.kountSession,
    setPendingAccountConfirmation: facts.pendingAccountConfirmation,
    setRiddleInTheDark: facts.setRiddleInTheDark,
    openAlertModal: facts.openAlertModal,
    closeAlertModal: facts.closeAlertModal,
    confirmAlert: facts.confirmAlert,
    discardAlert: facts.discardAlert,
    shownModal: facts.shownModal,
    setFavoriteName: facts.setFavoriteName,
    viewedConfirmationPage: (viewed = true) => facts.confirmationPageViewed(viewed),
  }),
) {
  private readonly store = inject(StoreHandle);

  getStore(): StoreHandle {
    return this.store;
  }
}
