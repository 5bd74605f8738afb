/*
 * Joins, reads, changes and cancels a party over HTTP. `joinWaitlist()` and `getWaitlist()` pass
 * their responses through `withPosition()`, which puts the place in line on the party itself. A
 * 404 is not an error when reading a party: `getWaitlist()` turns it into a final status, and
 * `cancelWaitlist()` relies on that to find out whether a failed delete matters. Other failures of
 * a read reach the caller of `getWaitlist()`.
 */
import { HttpErrorResponse } from '@angular/common/http';
import { Injectable } from '@angular/core';
import { urlBuilder } from '../api/url';
import { ApiClient, requireBody } from '../api/api-client';
import type { Restaurant } from '../core/restaurant/restaurant';
import { clock } from '../core/time/clock';
import {
  isOldParty,
  isPartyOver,
  ListedParty,
  PartyContact,
  PartyWishes,
  WaitlistPartyResponse,
  WaitlistStatus,
  wishesOf,
} from '../core/waitlist/waitlist-party';
import { phoneDigits } from '../shared/forms/phone';
import { requestsOf, specialRequests } from './special-requests';

export type WaitlistJoinRequest = PartyContact & PartyWishes;

interface PartyResponse {
  party: WaitlistPartyResponse;
  position?: { waitlist_position?: number } | null;
}

/** Requests to the waitlist API of the platform. */
@Injectable({ providedIn: 'root' })
export class WaitlistService extends ApiClient {
  private readonly partiesUrl = `${this.environment.apiBaseUrl}/olo-engage/guest/waitlist`;
  /**
   * Reads `partiesUrl` while the instance is being created, so it has to stay below that field.
   */
  private readonly partyUrl = urlBuilder(this.partiesUrl);

  /** Returns the names of the seating sections of a restaurant. */
  async getAvailableSeatingSections(merchantId: string): Promise<string[]> {
    const url = this.platform`/olo-engage/host/waitlist/sections/${merchantId}`;
    const response = await this.direct<{ sections: { section_name: string }[] }>('get', url);
    return requireBody(response, 'sections').sections.map(({ section_name }) => section_name);
  }

  async joinWaitlist(
    { firstName = '', lastName = '', phone, email, ...wishes }: WaitlistJoinRequest,
    { cuvel }: Restaurant,
  ): Promise<WaitlistPartyResponse> {
    const requests = requestsOf(wishes);
    const { custom_fields, ...asked } = wishesOf(wishes);
    // `custom_fields` is left out of the body unless at least one wish in it is set, as spreading
    // `false` adds nothing.
    const asksForMore = Object.values(custom_fields).some((wish) => wish !== null);
    const body = {
      firstName,
      lastName,
      name: `${firstName} ${lastName}`.trim(),
      phone: `+1${phoneDigits(phone)}`,
      email,
      ...asked,
      specialRequests: Object.fromEntries(
        specialRequests.map((one) => [one.name, requests.includes(one)]),
      ),
      ...(asksForMore && { custom_fields }),
      merchant_id: cuvel?.oloEngageMerchantId,
    };
    return withPosition(await this.direct<PartyResponse>('post', this.partiesUrl, { body }));
  }

  /**
   * Sends only the fields in `changes`. Unlike joining and loading, this returns the party without
   * filling in a position from the response.
   */
  async updateWaitlist(
    id: string,
    changes: Partial<PartyWishes & Pick<WaitlistPartyResponse, 'status'>>,
  ): Promise<WaitlistPartyResponse> {
    const url = this.partyUrl`/${id}`;
    return requireBody(await this.direct<PartyResponse>('patch', url, { body: changes }), 'party')
      .party;
  }

  /**
   * Loads a party. The platform may no longer have it. In that case, the party counts as seated if it
   * had checked in, its table was ready or it is too old to be waiting, and otherwise as canceled
   * just now.
   */
  async getWaitlist(party: ListedParty): Promise<WaitlistPartyResponse> {
    const { id, location } = party;
    const params = {
      include_position: true,
      storeId: location?.id,
      merchantId: location?.cuvel?.oloEngageMerchantId ?? undefined,
    };
    try {
      return withPosition(
        await this.direct<PartyResponse>('get', this.partyUrl`/${id}`, { params }),
      );
    } catch (failure) {
      if (!isUnknown(failure)) throw failure;
      const { CheckedIn, TableReady, Seated, Canceled } = WaitlistStatus;
      const known = { id, party_size: party.party_size };
      const { status } = party;
      // `status` is the last one the caller knew. A party last seen as waiting and not yet old
      // gets past this, and becomes `Canceled` with the current time in `deleted_at`.
      const mayBeSeated = status === CheckedIn || status === TableReady || isOldParty(party);
      if (mayBeSeated) return { ...known, status: Seated };
      const deleted_at = new Date(clock.now()).toISOString();
      return { ...known, status: Canceled, deleted_at };
    }
  }

  async cancelWaitlist(party: ListedParty): Promise<void> {
    try {
      await this.direct('delete', this.partyUrl`/${party.id}`);
    } catch (failure) {
      // The host may have removed the party first, or the response was lost.
      const response = await this.getWaitlist(party).catch(() =>
        isUnknown(failure) ? null : party,
      );
      // Rethrows the failure of the delete, not that of the read, while the party still stands. If
      // the delete fails with 500 and the read fails too, `response` is the party as passed in, so
      // the failure is thrown unless that party is over. If the delete gave 404 and the read
      // failed, `null` counts as removed.
      if (response && !isPartyOver(response)) throw failure;
    }
  }
}

function isUnknown(failure: unknown): boolean {
  return failure instanceof HttpErrorResponse && failure.status === 404;
}

function withPosition(response: PartyResponse): WaitlistPartyResponse {
  const { party, position } = requireBody(response, 'party');
  // Without a position in the response, the party gets 0 instead of `undefined`.
  return { ...party, waitlist_position: position?.waitlist_position ?? 0 };
}
