import { clock } from '../time/clock';

// When content begins and ends. Without an offset a text means the device's own time, and a date
// alone its midnight; what is missing or cannot be read is no moment at all.

export function isNowWithin(start: string | undefined, end: string | undefined): boolean {
  const now = clock.now();
  return momentOf(start) <= now && now <= momentOf(end);
}

/** In milliseconds; with `daysBefore`, at the same time of day so many days earlier. */
export function momentOf(text: string | null | undefined, daysBefore = 0): number {
  // Browsers take a date alone for midnight in Greenwich.
  const isDate = /^[\d-]{10}$/.test(text ?? '');
  const moment = new Date(isDate ? `${text}T00:00` : (text ?? ''));
  return moment.setDate(moment.getDate() - daysBefore);
}
