import { PartyWishes, wishesOf } from '../core/waitlist/waitlist-party';

/**
 * The special requests that guests can choose. `stored` is the platform's name for the request, and
 * `section` is the seating section that a restaurant needs for it.
 */
export const specialRequests = [
  {
    name: 'wheelchairAccessible',
    stored: 'Wheelchair Accessible',
    section: 'Wheelchair Accessible',
    text: 'Waitlist.wheelchair_accessible',
    icon: '32-wheelchair',
    disclaimer: '',
  },
  {
    name: 'highChair',
    stored: 'Highchair',
    section: 'High Chair',
    text: 'Waitlist.highchair',
    icon: '32-high-chair',
    disclaimer: '',
  },
  {
    name: 'patioSeating',
    stored: 'Patio Seating',
    section: 'Patio',
    text: 'Waitlist.patio_seating',
    icon: '32-patio',
    disclaimer: 'Waitlist.patio_seating_disclaimer',
  },
] as const;

export type SpecialRequest = (typeof specialRequests)[number];

export function requestsOf({ custom_fields }: PartyWishes): SpecialRequest[] {
  const stored = custom_fields?.special_request ?? [];
  return specialRequests.filter((one) => stored.includes(one.stored));
}

/** Returns the wishes with other special requests, named as the platform stores them. */
export function withRequests(wishes: PartyWishes, special_request: string[]) {
  return wishesOf({ ...wishes, custom_fields: { ...wishes.custom_fields, special_request } });
}
