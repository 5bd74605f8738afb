import { clock } from '../../core/time/clock';
import {
  isListed,
  ListedParty,
  WaitlistParty,
  WaitlistPartyAnswer,
  WaitlistStatus,
} from '../../core/waitlist/waitlist-party';

/** In milliseconds: who was taken off the list longer ago has long had lunch. */
const worthTelling = 120 * 60 * 1000;

/** What has become of a party; "forgotten" is one whose end is too long ago to be told. */
export type PartyNews = 'checked-in' | 'table-ready' | 'seated' | 'removed' | 'forgotten';

/**
 * The party as an answer of the platform shows it; none when the answer tells nothing new.
 *
 * Answers lag behind, so none undoes a check-in, and nobody moves back in line.
 */
export function mergePartyUpdate(
  known: ListedParty,
  answer: WaitlistPartyAnswer,
): ListedParty | undefined {
  const undoesCheckIn =
    known.status === WaitlistStatus.CheckedIn && answer.status === WaitlistStatus.Waiting;
  if (undoesCheckIn && !answer.deleted_at) return undefined;

  const { waitlist_position: place = 0 } = answer;
  const party = {
    ...known,
    ...answer,
    waitlist_position: Math.min(known.waitlist_position || place, place),
    // A party whose table is ready for the second time is told for the second time.
    tableReadyModalShown: known.tableReadyModalShown && answer.status === WaitlistStatus.TableReady,
  };
  const isNews =
    party.status !== known.status ||
    party.waitlist_position !== (known.waitlist_position ?? 0) ||
    (party.deleted_at ?? null) !== (known.deleted_at ?? null);
  return isNews ? party : undefined;
}

/** What the guest has not been told yet; `before` is the party as it was, none at the app's start. */
export function newsOf(party?: WaitlistParty, before?: WaitlistParty): PartyNews | undefined {
  if (!isListed(party)) return undefined;
  const known = before?.id === party.id ? before : undefined;
  if (party.deleted_at) {
    if (known?.deleted_at) return undefined;
    const since = clock.now() - Date.parse(party.deleted_at);
    return since < worthTelling ? 'removed' : 'forgotten';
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
