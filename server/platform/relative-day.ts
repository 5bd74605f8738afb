import { DAY, HOUR, MINUTE, startOfDay } from './local-time.ts';

/** "+10 d" is midnight in ten days, "-3 d 09:15" a quarter past nine three days ago. */
export const relativeDay = /^([+-]\d+) d(?: (\d\d):(\d\d))?$/;

/** Reads such a day of the seed data on the clock that `now` was read from. */
export function dayFrom(text: string, now: number): number {
  const [, days, hours = 0, minutes = 0] = relativeDay.exec(text) ?? [];
  return startOfDay(now) + Number(days) * DAY + Number(hours) * HOUR + Number(minutes) * MINUTE;
}
