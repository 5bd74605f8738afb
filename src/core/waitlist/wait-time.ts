import type { Restaurant } from '../restaurant/restaurant';
import { translate } from '../texts/translate';

/** The wait for a party of two. */
interface WaitTime {
  /** Text such as "10-20 min wait". */
  text: string;
  /** In minutes; undefined if unknown. */
  maxWait?: number;
}

export function getWaitTimeEstimate(restaurant: Restaurant): WaitTime {
  const times = timesFor(restaurant, 2);
  if (!times) return { text: translate('Waitlist.wait.unknown') };
  return { text: translate('Waitlist.wait.estimate', times), maxWait: times.most };
}

/** Returns text such as "10 - 20 min". */
export function getFormattedWaitTime(restaurant: Restaurant, partySize: number): string {
  const times = timesFor(restaurant, partySize);
  return times ? translate('Waitlist.wait.between', times) : translate('Waitlist.wait.unknown');
}

/** Returns the wait that a party was quoted, such as "45 min" or "1+ hour". */
export function quotedWaitTime(most: number | null | undefined): string | undefined {
  if (!most) return undefined;
  return translate(most > 60 ? 'Waitlist.wait.long' : 'Waitlist.wait.up_to', { most });
}

function timesFor({ cuvel }: Restaurant, partySize: number) {
  const times = cuvel?.waitTimes?.find((times) => times.partySize === partySize);
  const { minWait: least, maxWait: most } = times ?? {};
  return least == null || most == null ? undefined : { least, most };
}
