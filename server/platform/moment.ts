import { DAY, HOUR, MINUTE, startOfDay } from './local-time.ts';

/**
 * Moments of the seed data: "+10 d" is midnight in ten days, "-3 d 09:15" a quarter past nine three
 * days ago, "-5 min" five minutes ago.
 */
export const relativeMoment = /^([+-]\d+) (?:min|d(?: (\d\d):(\d\d))?)$/;

/** Reads such a moment on the clock that `now` was read from. */
export function momentFrom(text: string, now: number): number {
  const [, count, hours = 0, minutes = 0] = relativeMoment.exec(text) ?? [];
  if (text.endsWith('min')) return now + Number(count) * MINUTE;
  return startOfDay(now) + Number(count) * DAY + Number(hours) * HOUR + Number(minutes) * MINUTE;
}
