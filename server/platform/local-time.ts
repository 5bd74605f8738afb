/**
 * A time on a restaurant's own clock, stored as the number that `Date.UTC` returns for the year,
 * month, day, hour and minute on that clock. Comparing and adding work as usual.
 */
export type LocalTime = number;

export const MINUTE = 60_000;
export const HOUR = 60 * MINUTE;
export const DAY = 24 * HOUR;

/** Formats a time as "20260310 09:45". */
export function formatTime(time: LocalTime): string {
  const [date = '', clock = ''] = new Date(time).toISOString().split('T');
  return `${date.replaceAll('-', '')} ${clock.slice(0, 5)}`;
}

/** Parses "20260310 09:45" or "20260310". Returns NaN for anything else. */
export function parseTime(text: string): LocalTime {
  const parts = /^(\d{4})(\d\d)(\d\d)(?: (\d\d):(\d\d))?$/.exec(text);
  if (!parts) return NaN;
  const [, year, month, day, hour = '00', minute = '00'] = parts;
  return Date.parse(`${year}-${month}-${day}T${hour}:${minute}:00Z`);
}

export function startOfDay(time: LocalTime): LocalTime {
  return Math.floor(time / DAY) * DAY;
}
