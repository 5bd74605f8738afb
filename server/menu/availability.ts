import type { LocalTime } from '../platform/local-time.ts';
import type { MetadataRow } from './table/rows.ts';

/** When a product can be ordered, as its metadata say it. */
export interface Schedule {
  /** A weekday, "everyday", "weekdays" or "weekends". */
  day: string;
  /** "11:00", "open" or "close". */
  startTime: string;
  endTime: string;
  /** References of the restaurants that it holds for; absent: for all. */
  storeIds?: string[];
}

/** A window of each week, from Sunday to Saturday. */
export interface WeeklyWindow {
  from: DayTime;
  to: DayTime;
}

interface DayTime {
  day: string;
  time: string;
}

const weekdays = ['Sunday', 'Monday', 'Tuesday', 'Wednesday', 'Thursday', 'Friday', 'Saturday'];

/** Both ends of a schedule belong to it. */
export function isScheduled(schedules: Schedule[], restaurantRef: string, time: LocalTime) {
  const clock = clockOf(time);
  return schedules.some(
    ({ day, startTime, endTime, storeIds }) =>
      daysOf(day).includes(weekdayOf(time)) &&
      (startTime === 'open' || startTime <= clock) &&
      (endTime === 'close' || clock <= endTime) &&
      (!storeIds || storeIds.includes(restaurantRef)),
  );
}

export function isInWindow(windows: WeeklyWindow[], time: LocalTime): boolean {
  const now = positionInWeek({ day: weekdayOf(time), time: clockOf(time) });
  return windows.some(({ from, to }) => positionInWeek(from) <= now && now <= positionInWeek(to));
}

function daysOf(day: string): string[] {
  if (day === 'everyday') return weekdays;
  if (day === 'weekdays') return weekdays.slice(1, 6);
  if (day === 'weekends') return ['Saturday', 'Sunday'];
  return [day];
}

function weekdayOf(time: LocalTime): string {
  return weekdays[new Date(time).getUTCDay()] ?? '';
}

/** "09:45", which sorts as the times do. */
function clockOf(time: LocalTime): string {
  return new Date(time).toISOString().slice(11, 16);
}

function positionInWeek({ day, time }: DayTime): string {
  return `${weekdays.indexOf(day)} ${time}`;
}

/** Every entry whose key speaks of availability holds a list of schedules. */
export function schedulesOf(metadata: MetadataRow = {}): Schedule[] {
  return Object.entries(metadata).flatMap(([key, value]) =>
    key.includes('availability') && Array.isArray(value) ? (value as Schedule[]) : [],
  );
}
