/** The guest's party on the wait list of a restaurant. */
export interface WaitlistPartyDetails {
  id: string;
  status: string;
  party_size: number;
  name: string;
  phone: string;
  email?: string;
}
