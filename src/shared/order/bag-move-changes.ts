import type { Restaurant } from '../../core/restaurant/restaurant';
import { translate } from '../../core/texts/translate';

/** What changed when the bag moved to another restaurant. */
export interface BagMoveChanges {
  /** Names of products that the restaurant doesn't have. */
  missing: string[];
  /** A sentence about the new handoff or restaurant. */
  handoff?: string;
  /** A sentence about the new time. */
  time?: string;
  /** A sentence about each lost discount. */
  discounts?: string[];
}

/** Returns one sentence for each change. */
export function describeChanges(
  { missing, handoff, time, discounts }: BagMoveChanges,
  { storename: selectedLocation }: Restaurant,
): string[] {
  const intro = translate('Error.item_not_added_current_availability', { selectedLocation });
  return [
    missing.length ? intro + missing.join(', ') : [],
    handoff ?? [],
    time ?? [],
    discounts ?? [],
  ].flat();
}
