import type { Dayjs } from '../time/dayjs';
import { weekdays } from '../time/weekdays';

/** A weekly time range from the ordering platform, such as Monday 11:00 to Friday 14:00. */
export interface WeeklyWindow {
  from: { day: string; time: string };
  to: { day: string; time: string };
}

const day = 24 * 60;
const week = 7 * day;

/** Whether the time is in the range, including both ends. Uses the UTC offset of `time`. */
export function isInWindow({ from, to }: WeeklyWindow, time: Dayjs): boolean {
  const start = minuteOfWeek(from);
  let end = minuteOfWeek(to);
  // A range that ends before it starts continues after midnight or into the next week.
  if (end < start) end += from.day === to.day ? day : week;

  const now = time.day() * day + time.hour() * 60 + time.minute();
  return [now, now + week].some((minute) => start <= minute && minute <= end);
}

function minuteOfWeek({ day: name, time }: { day: string; time: string }): number {
  const [hours = 0, minutes = 0] = time.split(':').map(Number);
  return weekdays.indexOf(name) * day + hours * 60 + minutes;
}
