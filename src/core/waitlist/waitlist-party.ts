import { libraryEnvironment } from '../config/environment';
import { Restaurant } from '../restaurant/restaurant';
import { presentTime } from '../time/present';

/** The status of a party on the waitlist. */
export const WaitlistStatus = {
  Waiting: 'WAITING',
  /** The party is at the restaurant. */
  CheckedIn: 'CHECKED_IN',
  TableReady: 'NOTIFIED',
  Seated: 'SEATED',
  Canceled: 'CANCELED',
} as const;
export type WaitlistStatus = (typeof WaitlistStatus)[keyof typeof WaitlistStatus];

/** The contact details for joining the waitlist. */
export interface PartyContact {
  firstName?: string;
  lastName?: string;
  /** "+15552345678" */
  phone?: string;
  email?: string | null;
}

/**
 * The party's size and requests. When you add a field, the compiler points to `wishesOf()`, which
 * all code that stores or sends them uses.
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

/** Normalizes the wishes, so that equal ones can be compared. */
export function wishesOf({ party_size, custom_fields }: PartyWishes): AllWishes {
  const requests = [...(custom_fields?.special_request ?? [])].sort();
  return { party_size, custom_fields: { special_request: requests.length ? requests : null } };
}

/** The platform's data about a party. */
export interface WaitlistPartyResponse extends PartyWishes {
  id: string;
  status: WaitlistStatus;
  name?: string;
  /** In minutes, as quoted when the party joined. */
  wait_min?: number | null;
  wait_max?: number | null;
  created_at?: string;
  /** When the guest or the restaurant removed the party from the waitlist. */
  deleted_at?: string | null;
  /** 0 if unknown. */
  waitlist_position?: number;
}

/** A plain object after a restart. */
type PartyRestaurant = Partial<Restaurant> & Pick<Restaurant, 'name'>;

export function toRestaurant(location: PartyRestaurant | undefined): Restaurant | undefined {
  return location && (location instanceof Restaurant ? location : new Restaurant(location));
}

/**
 * The guest's waitlist party. Every change replaces the whole object. Without an id, the party
 * isn't on a waitlist and only prefills the form.
 */
export interface WaitlistParty extends PartyContact, Partial<WaitlistPartyResponse> {
  party_size: number;
  location?: PartyRestaurant;
  /** Whether the guest has already seen this message. */
  checkedInModalShown?: boolean;
  tableReadyModalShown?: boolean;
  /** The guest must check in with the host, because the app can't do it. */
  checksInWithHost?: boolean;
  /** The guest is at the restaurant, but the app couldn't check in the party. */
  hasArrived?: boolean;
}

/** A party that is or was on a waitlist. */
export type ListedParty = WaitlistParty & { id: string };

export function isListed(party: WaitlistParty | null | undefined): party is ListedParty {
  return !!party?.id;
}

/** Whether the party joined so long ago that it has probably been seated. */
export function isOldParty({ created_at }: WaitlistParty, hours = 3): boolean {
  return presentTime() - Date.parse(created_at ?? '') >= hours * 60 * 60 * 1000;
}

/** Whether the party was seated, was removed or is too old. */
export function isPartyOver(party: WaitlistParty): boolean {
  const { status, deleted_at } = party;
  // The phone app polls the party, so it knows that an old one is still waiting. But restaurants may
  // forget to remove a party, so it doesn't last until the next day.
  const maxHours = libraryEnvironment.isMobileApp ? 12 : 3;
  return !!deleted_at || status === WaitlistStatus.Seated || isOldParty(party, maxHours);
}

/** Whether the party is on a waitlist and not finished. */
export function isOnWaitlist(party: WaitlistParty | null | undefined): party is ListedParty {
  return isListed(party) && !isPartyOver(party);
}

/** Whether the party hasn't checked in and its table isn't ready. */
export function isWaiting({ status, deleted_at }: WaitlistParty): boolean {
  return status === WaitlistStatus.Waiting && !deleted_at;
}

/** Replaces the contact details of a party whose user has logged out. */
export const noContact: Record<keyof PartyContact | 'name', undefined> = {
  firstName: undefined,
  lastName: undefined,
  phone: undefined,
  email: undefined,
  name: undefined,
};

/** Returns the data of a former party that is needed to join again. */
export function rejoinDetails(party: WaitlistParty): WaitlistParty {
  const { firstName, lastName, phone, email, location } = party;
  return { firstName, lastName, phone, email, location, ...wishesOf(party) };
}
