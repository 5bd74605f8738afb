import { setsIn } from '../action-helpers';
import type { LocalAppState } from './local-app-state';

const sets = setsIn<LocalAppState>();

// `LocalAppStateActions` has a method of the same name for each.
export const setAuthenticationMode = sets('SET_AUTH_MODE', 'authMode');
export const setAuthenticationSSO = sets('SET_AUTH_SSO', 'authSSO');
export const setAuthenticationPhone = sets('SET_AUTH_PHONE', 'authPhone');
export const setAuthRequestId = sets('SET_AUTH_REQUEST_ID', 'authRequestId');
export const setOrderTime = sets('SET_ORDER_TIME', 'selectedOrderTime');
export const setOrderWish = sets('SET_ORDER_WISH', 'orderWish');
export const setWaitlistDetails = sets('SET_WAITLIST_DETAILS', 'waitlistDetails');
export const setUserEggmoji = sets('SET_USER_EGGMOJI', 'userEggmoji');
export const setCmsOptions = sets('SET_CMS_OPTIONS', 'cmsOptions');
export const setLoading = sets('SET_LOADING', 'loading');
export const setTrackingEvent = sets('SET_TRACKING_EVENT', 'trackingEvent');
export const setFilter = sets('SET_MENU_FILTER', 'selectedMenuFilter');
export const setOtpCountdown = sets('SET_OTP_COUNTDOWN_EXPIRY', 'otpCountdownExpiry');
export const setGroupOrder = sets('SET_GROUP_ORDER', 'groupOrder');
export const setGroupOrderParticipantName = sets(
  'SET_GROUP_ORDER_PARTICIPANT_NAME',
  'groupOrderParticipantName',
);
export const setOwnLines = sets('SET_OWN_LINES', 'ownLines');
export const setCmsGroupOrder = sets('SET_CMS_GROUP_ORDER', 'cmsGroupOrdering');
export const setBasketLastModifiedTimestamp = sets(
  'SET_BASKET_LAST_MODIFIED_TIMESTAMP',
  'basketLastModifiedTimestamp',
);
export const setGroupOrderChecked = sets('SET_SSO_GROUP_ORDER_CHECKED', 'isGroupOrderChecked');
export const setActiveTrip = sets('SET_ACTIVE_TRIP', 'activeTrip');
