import { HOUR, MINUTE, startOfDay } from './local-time.ts';

export type Zone = 'America/Chicago' | 'America/New_York';

const wallClocks = {
  'America/Chicago': wallClock('America/Chicago'),
  'America/New_York': wallClock('America/New_York'),
};

function wallClock(timeZone: Zone): Intl.DateTimeFormat {
  return new Intl.DateTimeFormat('en-US', {
    timeZone,
    hourCycle: 'h23',
    day: 'numeric',
    hour: 'numeric',
  });
}

/** Returns the zone's offset from UTC in hours. */
export function utcOffset(zone: Zone, now: number): number {
  const parts = wallClocks[zone].formatToParts(now);
  const part = (type: string) => Number(parts.find((one) => one.type === type)?.value);
  const utc = new Date(now);
  const isOtherDay = part('day') !== utc.getUTCDate();
  // Both zones are behind UTC, so a different day is the previous one.
  return part('hour') - utc.getUTCHours() - (isOtherDay ? 24 : 0);
}

/** Parses "2026-03-10T14:00:00Z", or "09:00" as that time today in Quillhaven. */
export function parseClock(text: string, now = Date.now()): number {
  const [, hours, minutes] = /^(\d\d):(\d\d)$/.exec(text) ?? [];
  if (!hours || !minutes) return Date.parse(text);
  const offset = utcOffset('America/Chicago', now) * HOUR;
  return startOfDay(now + offset) + Number(hours) * HOUR + Number(minutes) * MINUTE - offset;
}
