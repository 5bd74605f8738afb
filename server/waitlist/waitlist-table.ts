import type { NewParty } from './party.ts';

const party = (merchantId: string, name: string, size: number): NewParty => ({
  merchantId,
  name,
  size,
  phone: '+1',
  email: null,
  requests: null,
});

/** Parties that are waiting at the start, in order of arrival. */
export const waitlistTable: NewParty[] = [
  party('m-1001', 'Noor Haddad', 2),
  party('m-1001', 'Theo Lund', 4),
  party('m-1001', 'Ada Brandt', 3),
  party('m-1002', 'Milo Serra', 2),
  party('m-1002', 'Ines Kovac', 2),
  party('m-1002', 'Otis Grant', 5),
  party('m-1002', 'Yuki Mori', 4),
  party('m-1002', 'Lena Falk', 2),
  party('m-1002', 'Hugo Paz', 6),
];
