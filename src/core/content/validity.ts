import { clock } from '../time/clock';
import { dayjs } from '../time/dayjs';

// When content begins and ends. Without an offset a text means the device's own time, and a date
// alone its midnight; what is missing or cannot be read is no moment at all.

export function isNowWithin(start: string | undefined, end: string | undefined): boolean {
  const now = clock.now();
  return momentOf(start) <= now && now <= momentOf(end);
}

/** In milliseconds; with `daysBefore`, at the same time of day so many days earlier. */
export function momentOf(text: string | undefined, daysBefore = 0): number {
  return dayjs(text || null)
    .subtract(daysBefore, 'day')
    .valueOf();
}
