import type { Restaurant } from '../restaurant/restaurant';

/** How long a party of two waits for a table. */
interface WaitTime {
  /** "10-20 min wait" */
  text: string;
  /** In minutes; absent when nobody knows. */
  maxWait?: number;
}

const unknown = 'Unknown wait';

export function getWaitTimeEstimate(restaurant: Restaurant): WaitTime {
  const times = timesFor(restaurant, 2);
  if (!times) return { text: unknown };
  const { minWait, maxWait } = times;
  return { text: `${minWait}-${maxWait} min wait`, maxWait };
}

/** "10 - 20 min" */
export function getFormattedWaitTime(restaurant: Restaurant, partySize: number): string {
  const times = timesFor(restaurant, partySize);
  return times ? `${times.minWait} - ${times.maxWait} min` : unknown;
}

/** What a party was told when it joined: "45 min" or "1+ hour". */
export function quotedWaitTime(maxWait: number | null | undefined): string | undefined {
  if (!maxWait) return undefined;
  return maxWait > 60 ? '1+ hour' : `${maxWait} min`;
}

function timesFor({ cuvel }: Restaurant, partySize: number) {
  return cuvel?.waitTimes?.find((times) => times.partySize === partySize);
}
