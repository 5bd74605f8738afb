export type PartyStatus = 'WAITING' | 'CHECKED_IN' | 'NOTIFIED' | 'SEATED' | 'CANCELED';

/** A group of guests on the waitlist. */
export interface Party {
  id: string;
  merchantId: string;
  name: string;
  phone: string;
  email: string | null;
  size: number;
  requests: string[] | null;
  /** Estimated wait in minutes at the time of joining. Undefined if the restaurant gives none. */
  quote: { min: number; max: number } | undefined;
  status: PartyStatus;
  joinedAt: number;
  /** Number of turns since their table was called. */
  turnsSinceCall: number | undefined;
  /** When they were seated or canceled. */
  endedAt: number | undefined;
}

export type NewParty = Pick<Party, 'merchantId' | 'name' | 'phone' | 'email' | 'size' | 'requests'>;
