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

/** What the app keeps for itself and never loads as such from the server. */
export interface LocalAppState {
  /** What the guest wants; once they have given their number, whether it has an account. */
  authMode?: 'login' | 'signup';
  /** The provider that started the sign-in under way. */
  authSSO?: string;
  authPhone?: string;
  authRequestId?: string;
  /** The time that was chosen for the bag. */
  selectedOrderTime?: Dayjs | 'ASAP';
  /** There once the guest has chosen or the bag has moved: where it is, not all may be had. */
  orderWish?: HandoffPreference;
  waitlistDetails?: WaitlistParty;
  userEggmoji?: string;
  cmsOptions?: CmsOption[];
  /** Whether the app-wide busy overlay shows. */
  loading?: boolean;
  trackingEvent?: TrackingEvent;
  selectedMenuFilter?: string;
  /** When the last texted code was asked for. */
  otpCountdownExpiry?: Dayjs | string;
  /** The group order that the guest hosts or has joined. */
  groupOrder?: GroupOrder;
  groupOrderParticipantName?: string;
  /** What this guest has put into it. */
  ownLines?: OwnLine[];
  /** Whether the brand allows group orders at present. */
  cmsGroupOrdering?: boolean;
  /** In milliseconds since the epoch. */
  basketLastModifiedTimestamp?: number;
  /** Whether the guest signs in to make a group order of their bag. */
  isGroupOrderChecked?: boolean;
  /** The way to the restaurant that the phone follows. */
  activeTrip?: { partyId: string };
  leftBehind?: LeftBehind;
}
