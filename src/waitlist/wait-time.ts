import type { Restaurant } from '../core/restaurant/restaurant';

/** How long a party of two waits for a table. */
export interface WaitTime {
  /** "10-20 min wait" */
  text: string;
  /** In minutes; absent when nobody knows. */
  maxWait?: number;
}

export function getWaitTimeEstimate({ cuvel }: Restaurant): WaitTime {
  const times = cuvel?.waitTimes?.find(({ partySize }) => partySize === 2);
  if (!times) return { text: 'Unknown wait' };
  const { minWait, maxWait } = times;
  return { text: `${minWait}-${maxWait} min wait`, maxWait };
}
