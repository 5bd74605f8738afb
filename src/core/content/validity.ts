import { clock } from '../time/clock';

// Start and end of CMS content. Times without an offset are in the device's time zone, and dates
// start at midnight. Missing or invalid values never match.

export function isNowWithin(start: string | undefined, end: string | undefined): boolean {
  const now = clock.now();
  return momentOf(start) <= now && now <= momentOf(end);
}

/**
 * Returns a timestamp in milliseconds; with `daysBefore`, the same time of day that many days
 * earlier.
 */
export function momentOf(text: string | null | undefined, daysBefore = 0): number {
  // Browsers would read a date without a time as midnight UTC.
  const isDate = /^[\d-]{10}$/.test(text ?? '');
  const moment = new Date(isDate ? `${text}T00:00` : (text ?? ''));
  return moment.setDate(moment.getDate() - daysBefore);
}
