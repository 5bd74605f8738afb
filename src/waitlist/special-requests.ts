import type { WaitlistParty } from '../core/waitlist/waitlist-party';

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
  },
  {
    name: 'highChair',
    stored: 'Highchair',
    section: 'High Chair',
    text: 'Waitlist.highchair',
    icon: '32-high-chair',
  },
  {
    name: 'patioSeating',
    stored: 'Patio Seating',
    section: 'Patio',
    text: 'Waitlist.patio_seating',
    icon: '32-patio',
  },
] as const;

export type SpecialRequest = (typeof specialRequests)[number]['name'];

export function requestsOf(party: WaitlistParty | null | undefined): SpecialRequest[] {
  const stored = party?.custom_fields?.special_request ?? [];
  return specialRequests.filter((one) => stored.includes(one.stored)).map(({ name }) => name);
}

/** As the platform wants to have them. */
export function toStored(requests: SpecialRequest[]): string[] {
  return specialRequests.filter(({ name }) => requests.includes(name)).map(({ stored }) => stored);
}
