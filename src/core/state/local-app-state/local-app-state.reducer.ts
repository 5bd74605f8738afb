import { createReducer, on } from '@ngrx/store';
import { setBasket } from '../app-state/app-state.actions';
import { fieldsOf } from '../fact';
import * as actions from './local-app-state.actions';
import type { LocalAppState } from './local-app-state';

const replaces = fieldsOf<LocalAppState>();

export const reduceLocalAppState = createReducer<LocalAppState>(
  { loading: false },
  on(actions.setAuthenticationMode, replaces('authMode')),
  on(actions.setAuthenticationSSO, replaces('authSSO')),
  on(actions.setAuthenticationPhone, replaces('authPhone')),
  on(actions.setAuthRequestId, replaces('authRequestId')),
  on(actions.setOrderTime, replaces('selectedOrderTime')),
  on(actions.setWaitlistDetails, replaces('waitlistDetails')),
  on(actions.setUserEggmoji, replaces('userEggmoji')),
  on(actions.setCmsOptions, replaces('cmsOptions')),
  on(actions.setLoading, replaces('loading')),
  on(actions.setTrackingEvent, replaces('trackingEvent')),
  on(actions.setFilter, replaces('selectedMenuFilter')),
  on(actions.setOtpCountdown, replaces('otpCountdownExpiry')),
  on(actions.setGroupOrder, replaces('groupOrder')),
  on(actions.setGroupOrderParticipantName, replaces('groupOrderParticipantName')),
  on(actions.setCmsGroupOrder, replaces('cmsGroupOrdering')),
  on(actions.setBasketLastModifiedTimestamp, replaces('basketLastModifiedTimestamp')),
  on(actions.setGroupOrderChecked, replaces('isGroupOrderChecked')),
  on(actions.setActiveTrip, replaces('activeTrip')),
  // What was chosen for one order is nobody's wish for the next.
  on(setBasket, (state, { payload }) =>
    payload ? state : { ...state, selectedOrderTime: undefined },
  ),
  // A group order, and the guest's name in it, last as long as its basket is the guest's.
  on(setBasket, (state, { payload }) =>
    !state.groupOrder || state.groupOrder.basket?.id === payload?.id
      ? state
      : { ...state, groupOrder: undefined, groupOrderParticipantName: undefined },
  ),
);
