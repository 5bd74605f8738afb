/*
 * Defines the actions that each set one field of `LocalAppState`. The reducer imports this whole
 * module as a namespace and passes it to `setterReducers`, so a setter exported here is handled
 * without further code, and other kinds of exports don't belong here. `leftBehind` has no setter,
 * because `separateUserData` writes it directly.
 */
import { createSetterFor } from '../action-helpers';
import type { LocalAppState } from './local-app-state';

/**
 * Bound to `LocalAppState`; the event and location slices have their own setter factories.
 */
const createSetter = createSetterFor<LocalAppState>();

// Most have a method with the same name in `LocalAppStateActions`.
export const setAuthenticationMode = createSetter('SET_AUTH_MODE', 'authMode');
export const setAuthenticationSSO = createSetter('SET_AUTH_SSO', 'authSSO');
export const setAuthenticationPhone = createSetter('SET_AUTH_PHONE', 'authPhone');
export const setAuthRequestId = createSetter('SET_AUTH_REQUEST_ID', 'authRequestId');
/**
 * The reducer also clears this field and `orderWish` when the basket is removed.
 */
export const setOrderTime = createSetter('SET_ORDER_TIME', 'selectedOrderTime');
export const setOrderWish = createSetter('SET_ORDER_WISH', 'orderWish');
export const setWaitlistDetails = createSetter('SET_WAITLIST_DETAILS', 'waitlistDetails');
export const setUserEggmoji = createSetter('SET_USER_EGGMOJI', 'userEggmoji');
export const setCmsOptions = createSetter('SET_CMS_OPTIONS', 'cmsOptions');
export const setLoading = createSetter('SET_LOADING', 'loading');
/**
 * Tracking events of all types share this one field, so a new event replaces the last one even if
 * its type differs.
 */
export const setTrackingEvent = createSetter('SET_TRACKING_EVENT', 'trackingEvent');
export const setFilter = createSetter('SET_MENU_FILTER', 'selectedMenuFilter');
export const setOtpCountdown = createSetter('SET_OTP_COUNTDOWN_EXPIRY', 'otpCountdownExpiry');
export const setGroupOrder = createSetter('SET_GROUP_ORDER', 'groupOrder');
export const setGroupOrderParticipantName = createSetter(
  'SET_GROUP_ORDER_PARTICIPANT_NAME',
  'groupOrderParticipantName',
);
export const setOwnLines = createSetter('SET_OWN_LINES', 'ownLines');
export const setCmsGroupOrder = createSetter('SET_CMS_GROUP_ORDER', 'cmsGroupOrdering');
export const setBasketLastModifiedTimestamp = createSetter(
  'SET_BASKET_LAST_MODIFIED_TIMESTAMP',
  'basketLastModifiedTimestamp',
);
export const setGroupOrderChecked = createSetter(
  'SET_SSO_GROUP_ORDER_CHECKED',
  'isGroupOrderChecked',
);
export const setActiveTrip = createSetter('SET_ACTIVE_TRIP', 'activeTrip');
