import { DAY, HOUR, MINUTE, startOfDay } from './local-time.ts';

/**
 * Relative times of the seed data: "+10 d" is midnight in ten days, "-3 d 09:15" is 9:15 three days
 * ago, "-5 min" is five minutes ago.
 */
export const relativeMoment = /^([+-]\d+) (?:min|d(?: (\d\d):(\d\d))?)$/;

/** Parses a relative time. The result is on the same clock as `now`. */
export function momentFrom(text: string, now: number): number {
  const [, count, hours = 0, minutes = 0] = relativeMoment.exec(text) ?? [];
  if (text.endsWith('min')) return now + Number(count) * MINUTE;
  return startOfDay(now) + Number(count) * DAY + Number(hours) * HOUR + Number(minutes) * MINUTE;
}
