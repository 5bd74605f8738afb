import { PartyWishes, wishesOf } from '../core/waitlist/waitlist-party';

/**
 * What a party can ask for: as the platform stores it, and the section that a restaurant needs for
 * it. The two are spelled differently.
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

/** The same wishes, but for the special requests, as the platform stores them. */
export function withRequests(wishes: PartyWishes, special_request: string[]) {
  return wishesOf({ ...wishes, custom_fields: { ...wishes.custom_fields, special_request } });
}
