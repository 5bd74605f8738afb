import { createAction } from '@ngrx/store';
import { carries } from '../fact';
import type { LocalAppState } from './local-app-state';

/** Each replaces one field. `LocalAppStateActions` has a method of the same name. */
const sets = <Field extends keyof LocalAppState>() => carries<LocalAppState[Field]>();

export const setAuthenticationMode = createAction('SET_AUTH_MODE', sets<'authMode'>());
export const setAuthenticationSSO = createAction('SET_AUTH_SSO', sets<'authSSO'>());
export const setAuthenticationPhone = createAction('SET_AUTH_PHONE', sets<'authPhone'>());
export const setAuthRequestId = createAction('SET_AUTH_REQUEST_ID', sets<'authRequestId'>());
export const setOrderTime = createAction('SET_ORDER_TIME', sets<'selectedOrderTime'>());
export const setWaitlistDetails = createAction('SET_WAITLIST_DETAILS', sets<'waitlistDetails'>());
export const setUserEggmoji = createAction('SET_USER_EGGMOJI', sets<'userEggmoji'>());
export const setCmsOptions = createAction('SET_CMS_OPTIONS', sets<'cmsOptions'>());
export const setLoading = createAction('SET_LOADING', sets<'loading'>());
export const setTrackingEvent = createAction('SET_TRACKING_EVENT', sets<'trackingEvent'>());
export const setFilter = createAction('SET_MENU_FILTER', sets<'selectedMenuFilter'>());
export const setOtpCountdown = createAction(
  'SET_OTP_COUNTDOWN_EXPIRY',
  sets<'otpCountdownExpiry'>(),
);
export const setGroupOrder = createAction('SET_GROUP_ORDER', sets<'groupOrder'>());
export const setGroupOrderParticipantName = createAction(
  'SET_GROUP_ORDER_PARTICIPANT_NAME',
  sets<'groupOrderParticipantName'>(),
);
export const setCmsGroupOrder = createAction('SET_CMS_GROUP_ORDER', sets<'cmsGroupOrdering'>());
export const setBasketLastModifiedTimestamp = createAction(
  'SET_BASKET_LAST_MODIFIED_TIMESTAMP',
  sets<'basketLastModifiedTimestamp'>(),
);
export const setGroupOrderChecked = createAction(
  'SET_SSO_GROUP_ORDER_CHECKED',
  sets<'isGroupOrderChecked'>(),
);
export const setActiveTrip = createAction('SET_ACTIVE_TRIP', sets<'activeTrip'>());
