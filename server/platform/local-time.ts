/**
 * A moment on a restaurant's own wall clock: what `Date.UTC` gives for the year, month, day, hour
 * and minute that the clock shows. Comparing and adding work as with any time.
 */
export type LocalTime = number;

export const MINUTE = 60_000;
export const HOUR = 60 * MINUTE;
export const DAY = 24 * HOUR;

/** "20260310 09:45" */
export function formatTime(time: LocalTime): string {
  const [date = '', clock = ''] = new Date(time).toISOString().split('T');
  return `${date.replaceAll('-', '')} ${clock.slice(0, 5)}`;
}

/** Reads "20260310 09:45" or "20260310"; anything else gives NaN. */
export function parseTime(text: string): LocalTime {
  const parts = /^(\d{4})(\d\d)(\d\d)(?: (\d\d):(\d\d))?$/.exec(text);
  if (!parts) return NaN;
  const [, year, month, day, hour = '00', minute = '00'] = parts;
  return Date.parse(`${year}-${month}-${day}T${hour}:${minute}:00Z`);
}

export function startOfDay(time: LocalTime): LocalTime {
  return Math.floor(time / DAY) * DAY;
}
