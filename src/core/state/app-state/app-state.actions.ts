import { createAction } from '@ngrx/store';
import type { Basket } from '../../basket/basket';
import type { HandoffMode } from '../../basket/handoff-mode';
import type { AlertContent } from '../../content/alert-content';
import type { UserDeliveryAddress } from '../../order/delivery-address';
import type { Order } from '../../order/order';
import { carries } from '../fact';
import type { AppState } from './app-state';

const sets = <Field extends keyof AppState>() => carries<AppState[Field]>();

// Each of these puts its payload into one field.
export const searchLocations = createAction('SEARCH_LOCATIONS', sets<'searchLocations'>());
export const setLocation = createAction('SET_LOCATION', sets<'selectedLocation'>());
export const activeDrawerLocation = createAction(
  'ACTIVE_DRAWER_LOCATION',
  sets<'activeDrawerLocation'>(),
);
export const toggleLocationDrawer = createAction('TOGGLE_LOCATION_DRAWER', sets<'isOpen'>());
export const setMap = createAction('SET_MAP', sets<'googleMap'>());
export const setMenu = createAction('SET_MENU', sets<'selectedMenu'>());
export const setGlobalMenu = createAction('SET_GLOBAL_MENU', sets<'globalMenu'>());
export const setProduct = createAction('SET_PRODUCT', sets<'selectedProductModifiers'>());
export const setCategoryRedirect = createAction(
  'SET_CATEGORY_REDIRECT',
  sets<'categoryRedirect'>(),
);
export const setProductRedirect = createAction('SET_PRODUCT_REDIRECT', sets<'productRedirect'>());
export const setBasket = createAction('SET_BASKET', sets<'basket'>());
export const setRefreshed = createAction('SET_REFRESHED', sets<'refreshed'>());
export const basketValidated = createAction('BASKET_VALIDATED', sets<'basketWasValidated'>());
export const setErrors = createAction('SET_ERRORS', sets<'errors'>());
export const authenticate = createAction('AUTHENTICATE', sets<'authentication'>());
export const authenticateOauth = createAction('AUTHENTICATE_OAUTH', sets<'authenticationOauth'>());
export const authenticateOauthLoyalty = createAction(
  'AUTHENTICATE_OAUTH_LOYALTY',
  sets<'authenticationOauthLoyalty'>(),
);
export const pendingAccountConfirmation = createAction(
  'PENDING_ACCOUNT_CONFIRMATION',
  sets<'pendingAccountConfirmation'>(),
);
export const sessionmUser = createAction('SESSIONM_USER', sets<'sessionmUser'>());
export const punchhUser = createAction('PUNCHH_USER', sets<'punchhUser'>());
export const cognitoUser = createAction('COGNITO_USER', sets<'cognitoUser'>());
export const userContactOptions = createAction('USER_CONTACT_OPTIONS', sets<'contactOptions'>());
export const userContactDetails = createAction('USER_CONTACT_DETAILS', sets<'contactDetails'>());
export const userAddresses = createAction('USER_ADDRESSES', sets<'addresses'>());
export const guestAddresses = createAction('GUEST_ADDRESSES', sets<'addressesGuest'>());
export const userBillingAccounts = createAction('USER_BILLING_ACCOUNTS', sets<'billingAccounts'>());
export const userFavoriteLocations = createAction(
  'USER_FAVORITE_LOCATIONS',
  sets<'favoriteLocations'>(),
);
export const favoriteOrders = createAction('FAVORITE_ORDERS', sets<'favoriteOrders'>());
export const savedProducts = createAction('SAVED_PRODUCTS', sets<'savedProducts'>());
export const recent = createAction('RECENT', sets<'recent'>());
export const listRewards = createAction('LIST_REWARDS', sets<'rewards'>());
export const loyaltyScheme = createAction('LOYALTY_SCHEME', sets<'loyaltyScheme'>());
export const loyaltyPoints = createAction('LOYALTY_POINTS', sets<'loyaltyPoints'>());
export const walletRewards = createAction('WALLET_REWARDS', sets<'walletRewards'>());
export const purchasableRewards = createAction('PURCHASABLE_REWARDS', sets<'purchasableRewards'>());
export const setPunchhChallenges = createAction(
  'SET_PUNCHH_CHALLENGES',
  sets<'loyaltyChallenges'>(),
);
export const setInboxMessages = createAction('SET_INBOX_MESSAGES', sets<'inboxMessages'>());
export const setHomepageBanner = createAction('SET_HOMEPAGE_BANNER', sets<'homepageBanner'>());
export const setFavoriteName = createAction('SET_FAVORITE_NAME', sets<'favoriteName'>());
export const setRedirect = createAction('SET_REDIRECT', sets<'redirect'>());
export const setCurrent = createAction('SET_CURRENT', sets<'current'>());
export const setUnansweredPayment = createAction(
  'SET_UNANSWERED_PAYMENT',
  sets<'unansweredPayment'>(),
);
export const setLastSessionOrder = createAction(
  'SET_LAST_SESSION_ORDER',
  sets<'lastSessionOrder'>(),
);
export const setClubForm = createAction('SET_CLUB_FORM', sets<'lastSessionOrder'>());
export const confirmationPageViewed = createAction(
  'CONFIRMATION_PAGE_VIEWED',
  sets<'confirmationPageViewed'>(),
);
export const setTipIndex = createAction('SET_TIP_INDEX', sets<'tipIndex'>());
export const markBasketTip = createAction('MARK_BASKET_TIP', sets<'defaultTipAppliedTo'>());
export const mobileAppSettings = createAction('MOBILE_APP_SETTINGS', sets<'mobileAppSettings'>());
export const declinedToOpenApp = createAction('DECLINED_TO_OPEN_APP', sets<'declinedToOpenApp'>());
export const viewedRewards = createAction('VIEWED_REWARDS', sets<'viewedRewards'>());
export const viewedChallengeTab = createAction(
  'VIEWED_CHALLENGE_TAB',
  sets<'viewedChallengeTab'>(),
);
export const kountSession = createAction('KOUNT_SESSION', sets<'kountSessionId'>());
export const curbsideArrivalOrders = createAction(
  'CURBSIDE_ARRIVAL_ORDERS',
  sets<'curbsideArrivalOrders'>(),
);
export const setRiddleInTheDark = createAction('RIDDLE_IN_THE_DARK', sets<'riddleInTheDark'>());
export const setOrderVolumeErrorMoment = createAction(
  'SET_ORDER_VOLUME_ERROR_MOMENT',
  sets<'orderVolumeErrorMoment'>(),
);
export const pushTokens = createAction('PUSH_TOKENS', sets<'pushTokens'>());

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
export const userLoggedOut = createAction('USER_LOGGED_OUT');
export const setDefaultTip = createAction('SET_DEFAULT_TIP');
export const setUserTip = createAction('SET_USER_TIP');
export const setDashboardSeen = createAction('SET_DASHBOARD_SEEN');
