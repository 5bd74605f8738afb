import { createAction } from '@ngrx/store';
import type { Basket } from '../../basket/basket';
import type { HandoffMode } from '../../basket/handoff-mode';
import type { AlertContent } from '../../content/alert-content';
import type { UserDeliveryAddress } from '../../order/delivery-address';
import type { Order } from '../../order/order';
import { carries, setsIn } from '../action-helpers';
import type { AppState } from './app-state';

const sets = setsIn<AppState>();

export const searchLocations = sets('SEARCH_LOCATIONS', 'searchLocations');
export const setLocation = sets('SET_LOCATION', 'selectedLocation');
export const activeDrawerLocation = sets('ACTIVE_DRAWER_LOCATION', 'activeDrawerLocation');
export const toggleLocationDrawer = sets('TOGGLE_LOCATION_DRAWER', 'isOpen');
export const setMap = sets('SET_MAP', 'googleMap');
export const setMenu = sets('SET_MENU', 'selectedMenu');
export const setGlobalMenu = sets('SET_GLOBAL_MENU', 'globalMenu');
export const setProduct = sets('SET_PRODUCT', 'selectedProductModifiers');
export const setCategoryRedirect = sets('SET_CATEGORY_REDIRECT', 'categoryRedirect');
export const setProductRedirect = sets('SET_PRODUCT_REDIRECT', 'productRedirect');
export const setBasket = sets('SET_BASKET', 'basket');
export const setRefreshed = sets('SET_REFRESHED', 'refreshed');
export const basketValidated = sets('BASKET_VALIDATED', 'basketWasValidated');
export const setErrors = sets('SET_ERRORS', 'errors');
export const authenticate = sets('AUTHENTICATE', 'authentication');
export const authenticateOauth = sets('AUTHENTICATE_OAUTH', 'authenticationOauth');
export const authenticateOauthLoyalty = sets(
  'AUTHENTICATE_OAUTH_LOYALTY',
  'authenticationOauthLoyalty',
);
export const pendingAccountConfirmation = sets(
  'PENDING_ACCOUNT_CONFIRMATION',
  'pendingAccountConfirmation',
);
export const sessionmUser = sets('SESSIONM_USER', 'sessionmUser');
export const punchhUser = sets('PUNCHH_USER', 'punchhUser');
export const cognitoUser = sets('COGNITO_USER', 'cognitoUser');
export const userContactOptions = sets('USER_CONTACT_OPTIONS', 'contactOptions');
export const userContactDetails = sets('USER_CONTACT_DETAILS', 'contactDetails');
export const userAddresses = sets('USER_ADDRESSES', 'addresses');
export const guestAddresses = sets('GUEST_ADDRESSES', 'addressesGuest');
export const userBillingAccounts = sets('USER_BILLING_ACCOUNTS', 'billingAccounts');
export const userFavoriteLocations = sets('USER_FAVORITE_LOCATIONS', 'favoriteLocations');
export const favoriteOrders = sets('FAVORITE_ORDERS', 'favoriteOrders');
export const savedProducts = sets('SAVED_PRODUCTS', 'savedProducts');
export const recent = sets('RECENT', 'recent');
export const listRewards = sets('LIST_REWARDS', 'rewards');
export const loyaltyScheme = sets('LOYALTY_SCHEME', 'loyaltyScheme');
export const loyaltyPoints = sets('LOYALTY_POINTS', 'loyaltyPoints');
export const walletRewards = sets('WALLET_REWARDS', 'walletRewards');
export const purchasableRewards = sets('PURCHASABLE_REWARDS', 'purchasableRewards');
export const setPunchhChallenges = sets('SET_PUNCHH_CHALLENGES', 'loyaltyChallenges');
export const setInboxMessages = sets('SET_INBOX_MESSAGES', 'inboxMessages');
export const setHomepageBanner = sets('SET_HOMEPAGE_BANNER', 'homepageBanner');
export const setFavoriteName = sets('SET_FAVORITE_NAME', 'favoriteName');
export const setRedirect = sets('SET_REDIRECT', 'redirect');
export const setCurrent = sets('SET_CURRENT', 'current');
export const setUnansweredPayment = sets('SET_UNANSWERED_PAYMENT', 'unansweredPayment');
export const setUnansweredChanges = sets('SET_UNANSWERED_CHANGES', 'unansweredChanges');
export const setLastSessionOrder = sets('SET_LAST_SESSION_ORDER', 'lastSessionOrder');
export const setClubForm = sets('SET_CLUB_FORM', 'lastSessionOrder');
export const confirmationPageViewed = sets('CONFIRMATION_PAGE_VIEWED', 'confirmationPageViewed');
export const setTipPreset = sets('SET_TIP_PRESET', 'tipPreset');
export const markBasketTip = sets('MARK_BASKET_TIP', 'defaultTipAppliedTo');
export const mobileAppSettings = sets('MOBILE_APP_SETTINGS', 'mobileAppSettings');
export const declinedToOpenApp = sets('DECLINED_TO_OPEN_APP', 'declinedToOpenApp');
export const viewedRewards = sets('VIEWED_REWARDS', 'viewedRewards');
export const viewedChallengeTab = sets('VIEWED_CHALLENGE_TAB', 'viewedChallengeTab');
export const kountSession = sets('KOUNT_SESSION', 'kountSessionId');
export const curbsideArrivalOrders = sets('CURBSIDE_ARRIVAL_ORDERS', 'curbsideArrivalOrders');
export const setRiddleInTheDark = sets('RIDDLE_IN_THE_DARK', 'riddleInTheDark');
export const setOrderVolumeErrorMoment = sets(
  'SET_ORDER_VOLUME_ERROR_MOMENT',
  'orderVolumeErrorMoment',
);
export const pushTokens = sets('PUSH_TOKENS', 'pushTokens');

export const basketTransfer = createAction('BASKET_TRANSFER', carries<Basket>());
export const clearNonTransferable = createAction('CLEAR_NON_TRANSFERABLE');
export const setBasketHandoffMode = createAction('SET_BASKET_HANDOFF_MODE', carries<HandoffMode>());
export const addRecent = createAction('ADD_RECENT', carries<Order>());
export const addGuestAddress = createAction('ADD_GUEST_ADDRESS', carries<UserDeliveryAddress>());
export const shownModal = createAction('SHOWN_MODAL', carries<string>());
export const openAlertModal = createAction('OPEN_ALERT_MODAL', carries<AlertContent>());
export const closeAlertModal = createAction('CLOSE_ALERT_MODAL');
export const confirmAlert = createAction('CONFIRM_ALERT');
export const discardAlert = createAction('DISCARD_ALERT');
export const forgetUser = createAction('FORGET_USER');
export const userLoggedOut = createAction('USER_LOGGED_OUT');
export const setDefaultTip = createAction('SET_DEFAULT_TIP');
export const setUserTip = createAction('SET_USER_TIP');
export const setDashboardSeen = createAction('SET_DASHBOARD_SEEN');
