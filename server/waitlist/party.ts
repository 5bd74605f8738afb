export type PartyStatus = 'WAITING' | 'CHECKED_IN' | 'NOTIFIED' | 'SEATED' | 'CANCELED';

/** People who wait for a table together. */
export interface Party {
  id: string;
  merchantId: string;
  name: string;
  phone: string;
  email: string | null;
  size: number;
  requests: string[] | null;
  /** Minutes, as quoted when they joined; unknown at some restaurants. */
  quote: { min: number; max: number } | undefined;
  status: PartyStatus;
  joinedAt: number;
  /** Their table was called so many turns ago. */
  turnsSinceCall: number | undefined;
  /** They sat down or left. */
  endedAt: number | undefined;
}

export type NewParty = Pick<Party, 'merchantId' | 'name' | 'phone' | 'email' | 'size' | 'requests'>;
