import { clock } from '../../core/time/clock';
import {
  isListed,
  ListedParty,
  noContact,
  WaitlistParty,
  WaitlistPartyResponse,
  WaitlistStatus,
} from '../../core/waitlist/waitlist-party';

/** How long a removal is worth showing, in milliseconds. */
const removalNewsDuration = 120 * 60 * 1000;

/** What has happened to a party. "forgotten" is a removal that is too old to show. */
export type PartyNews = 'checked-in' | 'table-ready' | 'seated' | 'removed' | 'forgotten';

/**
 * Merges a response of the platform into the party. Returns undefined if nothing has changed.
 *
 * Responses can be out of date, so they never undo a check-in or move a party back.
 */
export function mergePartyUpdate(
  known: ListedParty,
  response: WaitlistPartyResponse,
): ListedParty | undefined {
  const undoesCheckIn =
    known.status === WaitlistStatus.CheckedIn && response.status === WaitlistStatus.Waiting;
  if (undoesCheckIn && !response.deleted_at) return undefined;

  const { waitlist_position: place = 0 } = response;
  const party = {
    ...known,
    ...response,
    // The platform also returns the contact details of a user who has logged out.
    ...(!known.firstName && noContact),
    waitlist_position: Math.min(known.waitlist_position || place, place),
    // If the table becomes ready a second time, show the modal again.
    tableReadyModalShown:
      known.tableReadyModalShown && response.status === WaitlistStatus.TableReady,
  };
  const isNews =
    party.status !== known.status ||
    party.waitlist_position !== (known.waitlist_position ?? 0) ||
    (party.deleted_at ?? null) !== (known.deleted_at ?? null);
  return isNews ? party : undefined;
}

/**
 * Returns the news that the guest hasn't seen. `before` is the previous state; undefined when the
 * app starts.
 */
export function findNews(party?: WaitlistParty, before?: WaitlistParty): PartyNews | undefined {
  if (!isListed(party)) return undefined;
  const known = before?.id === party.id ? before : undefined;
  if (party.deleted_at) {
    if (known?.deleted_at) return undefined;
    const since = clock.now() - Date.parse(party.deleted_at);
    return since < removalNewsDuration ? 'removed' : 'forgotten';
  }
  if (party.status === known?.status) return undefined;
  switch (party.status) {
    case WaitlistStatus.CheckedIn:
      return party.checkedInModalShown ? undefined : 'checked-in';
    case WaitlistStatus.TableReady:
      return party.tableReadyModalShown ? undefined : 'table-ready';
    case WaitlistStatus.Seated:
      return 'seated';
    default:
      return undefined;
  }
}
