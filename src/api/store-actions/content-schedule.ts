import { CmsContent } from '../../core/content/cms-content';
import { Dayjs, dayjs } from '../../core/time/dayjs';

/** Returns whether an entry is shown now, by its dates, hours and days of the week. */
export function isScheduledNow(content: CmsContent): boolean {
  const now = dayjs();
  const { startsAt, endsAt, daysOfWeek } = content;
  if ((startsAt && now.isBefore(startsAt)) || (endsAt && now.isAfter(endsAt))) return false;

  const start = timeOfDay(content.startTime, now);
  const end = timeOfDay(content.endTime, now);
  const beforeStart = !!start && now.isBefore(start);
  const afterEnd = !!end && now.isAfter(end);
  // The hours from 10 PM to 2 AM belong to the day on which they begin.
  const overnight = !!start && !!end && !start.isBefore(end);
  if (overnight ? beforeStart && afterEnd : beforeStart || afterEnd) return false;

  const day = now.subtract(overnight && beforeStart ? 1 : 0, 'day').format('dddd');
  return !daysOfWeek || daysOfWeek.toLowerCase().includes(day.toLowerCase());
}

function timeOfDay(time: string | null, day: Dayjs): Dayjs | undefined {
  return time ? dayjs(`${day.format('YYYY-MM-DD')} ${time}`, 'YYYY-MM-DD h:mm A') : undefined;
}
