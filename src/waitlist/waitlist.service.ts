import { HttpErrorResponse } from '@angular/common/http';
import { Injectable } from '@angular/core';
import { below } from '../api/address';
import { ApiClient, whole } from '../api/api-client';
import { phoneDigits } from '../app/forms/phone';
import type { Restaurant } from '../core/restaurant/restaurant';
import { clock } from '../core/time/clock';
import {
  ListedParty,
  PartyContact,
  WaitlistPartyAnswer,
  WaitlistStatus,
} from '../core/waitlist/waitlist-party';
import { SpecialRequest, toStored } from './special-requests';

/** What the form asks for. */
export interface WaitlistJoinRequest extends PartyContact {
  party_size: number;
  requests: SpecialRequest[];
}

interface PartyAnswer {
  party: WaitlistPartyAnswer;
  position?: { waitlist_position?: number } | null;
}

/** The lines at the restaurants' doors, as the platform keeps them. */
@Injectable({ providedIn: 'root' })
export class WaitlistService extends ApiClient {
  private readonly parties = `${this.environment.apiBaseUrl}/olo-engage/guest/waitlist`;
  private readonly party = below(this.parties);

  /** The names of the parts of a restaurant in which guests are seated. */
  async getAvailableSeatingSections(merchantId: string): Promise<string[]> {
    const url = this.platform`/olo-engage/host/waitlist/sections/${merchantId}`;
    const answer = await this.direct<{ sections: { section_name: string }[] }>('get', url);
    return whole(answer, 'sections').sections.map(({ section_name }) => section_name);
  }

  async joinWaitlist(
    { requests, firstName = '', lastName = '', phone, email, party_size }: WaitlistJoinRequest,
    { cuvel }: Restaurant,
  ): Promise<WaitlistPartyAnswer> {
    const body = {
      firstName: firstName.trim(),
      lastName: lastName.trim(),
      name: `${firstName.trim()} ${lastName.trim()}`.trim(),
      phone: `+1${phoneDigits(phone)}`,
      email,
      party_size,
      specialRequests: Object.fromEntries(requests.map((name) => [name, true])),
      ...(requests.length && { custom_fields: { special_request: toStored(requests) } }),
      merchant_id: cuvel?.oloEngageMerchantId,
    };
    return placed(await this.direct<PartyAnswer>('post', this.parties, { body }));
  }

  async updateWaitlist(
    id: string,
    changes: Partial<Pick<WaitlistPartyAnswer, 'party_size' | 'custom_fields' | 'status'>>,
  ): Promise<WaitlistPartyAnswer> {
    const url = this.party`/${id}`;
    return whole(await this.direct<PartyAnswer>('patch', url, { body: changes }), 'party').party;
  }

  /** A party that the platform has forgotten counts as taken off the list just now. */
  async getWaitlist(party: ListedParty): Promise<WaitlistPartyAnswer> {
    const { id, location } = party;
    const params = {
      include_position: true,
      storeId: location?.id,
      merchantId: location?.cuvel?.oloEngageMerchantId ?? undefined,
    };
    try {
      return placed(await this.direct<PartyAnswer>('get', this.party`/${id}`, { params }));
    } catch (failure) {
      if (!(failure instanceof HttpErrorResponse) || failure.status !== 404) throw failure;
      const deleted_at = new Date(clock.now()).toISOString();
      return { id, party_size: party.party_size, status: WaitlistStatus.Canceled, deleted_at };
    }
  }

  async cancelWaitlist(id: string): Promise<void> {
    await this.direct('delete', this.party`/${id}`);
  }
}

function placed(answer: PartyAnswer): WaitlistPartyAnswer {
  const { party, position } = whole(answer, 'party');
  return { ...party, waitlist_position: position?.waitlist_position ?? 0 };
}
