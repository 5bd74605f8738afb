import { createAction } from '@ngrx/store';
import type { Basket } from '../../basket/basket';
import type { HandoffMode } from '../../basket/handoff-mode';
import type { AlertContent } from '../../content/alert-content';
import type { UserDeliveryAddress } from '../../order/delivery-address';
import type { Order } from '../../order/order';
import { withPayload, createSetterFor } from '../action-helpers';
import type { AppState } from './app-state';

const createSetter = createSetterFor<AppState>();

export const searchLocations = createSetter('SEARCH_LOCATIONS', 'searchLocations');
export const setLocation = createSetter('SET_LOCATION', 'selectedLocation');
export const activeDrawerLocation = createSetter('ACTIVE_DRAWER_LOCATION', 'activeDrawerLocation');
export const toggleLocationDrawer = createSetter('TOGGLE_LOCATION_DRAWER', 'isOpen');
export const setMap = createSetter('SET_MAP', 'googleMap');
export const setMenu = createSetter('SET_MENU', 'selectedMenu');
export const setGlobalMenu = createSetter('SET_GLOBAL_MENU', 'globalMenu');
export const setProduct = createSetter('SET_PRODUCT', 'selectedProductModifiers');
export const setCategoryRedirect = createSetter('SET_CATEGORY_REDIRECT', 'categoryRedirect');
export const setProductRedirect = createSetter('SET_PRODUCT_REDIRECT', 'productRedirect');
export const setBasket = createSetter('SET_BASKET', 'basket');
export const setRefreshed = createSetter('SET_REFRESHED', 'refreshed');
export const basketValidated = createSetter('BASKET_VALIDATED', 'basketWasValidated');
export const setErrors = createSetter('SET_ERRORS', 'errors');
export const authenticate = createSetter('AUTHENTICATE', 'authentication');
export const authenticateOauth = createSetter('AUTHENTICATE_OAUTH', 'authenticationOauth');
export const authenticateOauthLoyalty = createSetter(
  'AUTHENTICATE_OAUTH_LOYALTY',
  'authenticationOauthLoyalty',
);
export const pendingAccountConfirmation = createSetter(
  'PENDING_ACCOUNT_CONFIRMATION',
  'pendingAccountConfirmation',
);
export const sessionmUser = createSetter('SESSIONM_USER', 'sessionmUser');
export const punchhUser = createSetter('PUNCHH_USER', 'punchhUser');
export const cognitoUser = createSetter('COGNITO_USER', 'cognitoUser');
export const userContactOptions = createSetter('USER_CONTACT_OPTIONS', 'contactOptions');
export const userContactDetails = createSetter('USER_CONTACT_DETAILS', 'contactDetails');
export const userAddresses = createSetter('USER_ADDRESSES', 'addresses');
export const guestAddresses = createSetter('GUEST_ADDRESSES', 'addressesGuest');
export const userBillingAccounts = createSetter('USER_BILLING_ACCOUNTS', 'billingAccounts');
export const userFavoriteLocations = createSetter('USER_FAVORITE_LOCATIONS', 'favoriteLocations');
export const favoriteOrders = createSetter('FAVORITE_ORDERS', 'favoriteOrders');
export const savedProducts = createSetter('SAVED_PRODUCTS', 'savedProducts');
export const recent = createSetter('RECENT', 'recent');
export const listRewards = createSetter('LIST_REWARDS', 'rewards');
export const loyaltyScheme = createSetter('LOYALTY_SCHEME', 'loyaltyScheme');
export const loyaltyPoints = createSetter('LOYALTY_POINTS', 'loyaltyPoints');
export const walletRewards = createSetter('WALLET_REWARDS', 'walletRewards');
export const purchasableRewards = createSetter('PURCHASABLE_REWARDS', 'purchasableRewards');
export const setPunchhChallenges = createSetter('SET_PUNCHH_CHALLENGES', 'loyaltyChallenges');
export const setInboxMessages = createSetter('SET_INBOX_MESSAGES', 'inboxMessages');
export const setHomepageBanner = createSetter('SET_HOMEPAGE_BANNER', 'homepageBanner');
export const setFavoriteName = createSetter('SET_FAVORITE_NAME', 'favoriteName');
export const setRedirect = createSetter('SET_REDIRECT', 'redirect');
export const setCurrent = createSetter('SET_CURRENT', 'current');
export const setForeignBasket = createSetter('SET_FOREIGN_BASKET', 'foreignBasketId');
export const setUnansweredPayment = createSetter('SET_UNANSWERED_PAYMENT', 'unansweredPayment');
export const setUnansweredChanges = createSetter('SET_UNANSWERED_CHANGES', 'unansweredChanges');
export const setReopenedOrder = createSetter('SET_REOPENED_ORDER', 'hasReopenedOrder');
export const setLastSessionOrder = createSetter('SET_LAST_SESSION_ORDER', 'lastSessionOrder');
export const setClubForm = createSetter('SET_CLUB_FORM', 'lastSessionOrder');
export const confirmationPageViewed = createSetter(
  'CONFIRMATION_PAGE_VIEWED',
  'confirmationPageViewed',
);
export const setTipPreset = createSetter('SET_TIP_PRESET', 'tipPreset');
export const markBasketTip = createSetter('MARK_BASKET_TIP', 'defaultTipAppliedTo');
export const mobileAppSettings = createSetter('MOBILE_APP_SETTINGS', 'mobileAppSettings');
export const declinedToOpenApp = createSetter('DECLINED_TO_OPEN_APP', 'declinedToOpenApp');
export const viewedRewards = createSetter('VIEWED_REWARDS', 'viewedRewards');
export const viewedChallengeTab = createSetter('VIEWED_CHALLENGE_TAB', 'viewedChallengeTab');
export const kountSession = createSetter('KOUNT_SESSION', 'kountSessionId');
export const curbsideArrivalOrders = createSetter(
  'CURBSIDE_ARRIVAL_ORDERS',
  'curbsideArrivalOrders',
);
export const setRiddleInTheDark = createSetter('RIDDLE_IN_THE_DARK', 'riddleInTheDark');
export const setOrderVolumeErrorMoment = createSetter(
  'SET_ORDER_VOLUME_ERROR_MOMENT',
  'orderVolumeErrorMoment',
);
export const pushTokens = createSetter('PUSH_TOKENS', 'pushTokens');

export const basketTransfer = createAction('BASKET_TRANSFER', withPayload<Basket>());
export const clearNonTransferable = createAction('CLEAR_NON_TRANSFERABLE');
export const setBasketHandoffMode = createAction(
  'SET_BASKET_HANDOFF_MODE',
  withPayload<HandoffMode>(),
);
export const addRecent = createAction('ADD_RECENT', withPayload<Order>());
export const addGuestAddress = createAction(
  'ADD_GUEST_ADDRESS',
  withPayload<UserDeliveryAddress>(),
);
export const shownModal = createAction('SHOWN_MODAL', withPayload<string>());
export const openAlertModal = createAction('OPEN_ALERT_MODAL', withPayload<AlertContent>());
export const closeAlertModal = createAction('CLOSE_ALERT_MODAL');
export const confirmAlert = createAction('CONFIRM_ALERT');
export const discardAlert = createAction('DISCARD_ALERT');
export const forgetUser = createAction('FORGET_USER');
export const userLoggedOut = createAction('USER_LOGGED_OUT');
export const setDefaultTip = createAction('SET_DEFAULT_TIP');
export const setUserTip = createAction('SET_USER_TIP');
export const setDashboardSeen = createAction('SET_DASHBOARD_SEEN');
