/** The guest's party on the wait list of a restaurant. */
export interface WaitlistPartyDetails {
  id: string;
  status: string;
  party_size: number;
  name: string;
  firstName?: string;
  phone: string;
  email?: string;
  /** Place in line; 0 when nobody knows it. */
  waitlist_position?: number;
  location?: { name: string };
  created_at?: string;
  deleted_at?: string | null;
}
