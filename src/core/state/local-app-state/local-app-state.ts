import type { HandoffPreference } from '../../basket/handoff-preference';
import type { GroupOrder } from '../../group-order/group-order';
import type { OwnLine } from '../../group-order/own-lines';
import type { Dayjs } from '../../time/dayjs';
import type { WaitlistParty } from '../../waitlist/waitlist-party';
import type { LeftBehind } from '../persistence/belongings';
import type { TrackingEvent } from './tracking-event-type';

export interface CmsOption {
  name: string;
  value: unknown;
}

/** State that only exists in the app, not on the server. */
export interface LocalAppState {
  /** Chosen by the guest at first; after they enter a phone number, whether it has an account. */
  authMode?: 'login' | 'signup';
  /** The provider of the sign-in in progress. */
  authSSO?: string;
  authPhone?: string;
  authRequestId?: string;
  /** The order time chosen for the bag. */
  selectedOrderTime?: Dayjs | 'ASAP';
  /**
   * Set when the guest chooses or the bag moves. The bag's restaurant may not support all of it.
   */
  orderWish?: HandoffPreference;
  waitlistDetails?: WaitlistParty;
  /**
   * Whether a request to join a waitlist is running. If it's still set after a reload, the response
   * was lost.
   */
  isJoiningWaitlist?: boolean;
  userEggmoji?: string;
  cmsOptions?: CmsOption[];
  /** Whether the app-wide busy overlay shows. */
  loading?: boolean;
  trackingEvent?: TrackingEvent;
  selectedMenuFilter?: string;
  /** When the last text message with a code was requested. */
  otpCountdownExpiry?: Dayjs | string;
  /** The group order that the guest hosts or has joined. */
  groupOrder?: GroupOrder;
  groupOrderParticipantName?: string;
  /** The lines that this guest added to the group order. */
  ownLines?: OwnLine[];
  /** Whether the brand currently allows group orders. */
  cmsGroupOrdering?: boolean;
  /** In milliseconds since the epoch. */
  basketLastModifiedTimestamp?: number;
  /** Whether the guest is signing in to turn their bag into a group order. */
  isGroupOrderChecked?: boolean;
  /** The trip to the restaurant that the phone is tracking. */
  activeTrip?: { partyId: string };
  leftBehind?: LeftBehind;
}
