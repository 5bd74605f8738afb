import { Restaurant } from '../restaurant/restaurant';
import { presentTime } from '../time/present';

/** How far a party has come on its way to a table. */
export const WaitlistStatus = {
  Waiting: 'WAITING',
  /** They are at the restaurant. */
  CheckedIn: 'CHECKED_IN',
  TableReady: 'NOTIFIED',
  Seated: 'SEATED',
  Canceled: 'CANCELED',
} as const;
export type WaitlistStatus = (typeof WaitlistStatus)[keyof typeof WaitlistStatus];

/** What a guest tells to join. */
export interface PartyContact {
  firstName?: string;
  lastName?: string;
  /** "+15552345678" */
  phone?: string;
  email?: string | null;
}

/**
 * What a party asks for. A new wish joins here, the compiler leads to `wishesOf`, and all who keep or
 * send them follow.
 */
export interface PartyWishes {
  party_size: number;
  custom_fields?: CustomFields | null;
}
interface CustomFields {
  special_request?: string[] | null;
}
interface AllWishes extends Required<PartyWishes> {
  custom_fields: Required<CustomFields>;
}

/** In one form, so that equal wishes are equal records. */
export function wishesOf({ party_size, custom_fields }: PartyWishes): AllWishes {
  const requests = [...(custom_fields?.special_request ?? [])].sort();
  return { party_size, custom_fields: { special_request: requests.length ? requests : null } };
}

/** What the platform knows of a party. */
export interface WaitlistPartyAnswer extends PartyWishes {
  id: string;
  status: WaitlistStatus;
  name?: string;
  /** In minutes, as quoted when the party joined. */
  wait_min?: number | null;
  wait_max?: number | null;
  created_at?: string;
  /** The guest or the restaurant has taken the party off the list. */
  deleted_at?: string | null;
  /** 0 when nobody knows it. */
  waitlist_position?: number;
}

/** After a restart of the app it is a plain record. */
type PartyRestaurant = Partial<Restaurant> & Pick<Restaurant, 'name'>;

export function restaurantAt(location: PartyRestaurant | undefined): Restaurant | undefined {
  return location && (location instanceof Restaurant ? location : new Restaurant(location));
}

/**
 * The guest's party at a restaurant. Every change replaces it as a whole. One without an id is on no
 * list (any more): it fills the form for the next time.
 */
export interface WaitlistParty extends PartyContact, Partial<WaitlistPartyAnswer> {
  party_size: number;
  location?: PartyRestaurant;
  /** The guest has been told of it already. */
  checkedInModalShown?: boolean;
  tableReadyModalShown?: boolean;
  /** The app cannot check them in when they arrive. */
  checksInWithHost?: boolean;
}

/** A party that is on a list, or was until now. */
export type ListedParty = WaitlistParty & { id: string };

export function isListed(party: WaitlistParty | null | undefined): party is ListedParty {
  return !!party?.id;
}

/** In milliseconds: nobody waits longer for a table. */
const longestWait = 3 * 60 * 60 * 1000;

/** Whether a party is done with the list, as far as the device can tell. */
export function isOver({ status, deleted_at, created_at }: WaitlistParty): boolean {
  const isOld = presentTime() - Date.parse(created_at ?? '') >= longestWait;
  return !!deleted_at || status === WaitlistStatus.Seated || isOld;
}

/** A party that still waits for its table. */
export function isInLine(party: WaitlistParty | null | undefined): party is ListedParty {
  return isListed(party) && !isOver(party);
}

/** Whether a party has yet to come to the restaurant, or to be called. */
export function isWaiting({ status, deleted_at }: WaitlistParty): boolean {
  return status === WaitlistStatus.Waiting && !deleted_at;
}

/** What is left of a party that has gone: enough to join again. */
export function formerParty(party: WaitlistParty): WaitlistParty {
  const { firstName, lastName, phone, email, location } = party;
  return { firstName, lastName, phone, email, location, ...wishesOf(party) };
}
