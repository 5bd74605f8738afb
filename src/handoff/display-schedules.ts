/*
 * Turns the availability schedules of a product into short lines for guests. For each schedule
 * that applies to the restaurant, it goes through the days from Monday to Sunday, words the times
 * of each day against the opening hours, and merges days with equal times. Only at the end are the
 * collected days shortened, because the grouping needs their full names.
 */
import type { AvailabilitySchedule } from '../core/menu/availability-schedule';
import type { CalendarRange } from '../core/restaurant/calendar';
import type { Restaurant } from '../core/restaurant/restaurant';
import { weekdays } from '../core/time/weekdays';

/** When a product can be had, in words for guests: "Weekdays", from "07:00" to "Close". */
export interface DisplaySchedule {
  day: string[];
  startTime: string;
  endTime: string;
}

/**
 * The slice takes Monday to Friday from a list that starts with Sunday.
 */
const workdays = weekdays.slice(1, 6);
const week = [...workdays, 'Saturday', 'Sunday'];

/** A product's schedules beside the hours of the restaurant; nothing where none holds there. */
export function returnNewRanges(
  schedules: AvailabilitySchedule[] | undefined,
  restaurant: Restaurant | undefined,
): DisplaySchedule[] | undefined {
  const ranges = restaurant?.getHours('business')?.ranges;
  const applying = schedules?.filter((schedule) => schedule.appliesTo(restaurant?.extref));
  if (!ranges || !applying?.length) return undefined;

  const shown: DisplaySchedule[] = [];
  for (const schedule of applying) {
    for (const day of week.filter((day) => schedule.days().includes(day))) {
      // The first schedule that covers a day decides its times, so the order of the schedules
      // matters.
      if (shown.some((other) => other.day.includes(day))) continue;
      const times = timesOn(
        schedule,
        ranges.find(({ weekday }) => weekday === day.slice(0, 3)),
      );
      const same = shown.find(
        ({ startTime, endTime }) => startTime === times.startTime && endTime === times.endTime,
      );
      if (same) same.day.push(day);
      else shown.push({ day: [day], ...times });
    }
  }
  // A day with several ranges counts once.
  const openDays = new Set(ranges.map(({ weekday }) => weekday)).size;
  return shown.map((schedule) => ({ ...schedule, day: inShort(schedule.day, openDays) }));
}

/** The hours of one day; where they end or begin with those of the restaurant, they say so. */
function timesOn({ startTime, endTime }: AvailabilitySchedule, range: CalendarRange | undefined) {
  // A schedule without times holds all day.
  let [start, end] = [startTime ?? '00:00', endTime ?? '23:59'];
  if (range) {
    const first = at(range, start);
    const last = at(range, end);
    // If the end is before the start, it belongs to the next day: for 18:00 to 02:00, a restaurant
    // that closes at 01:00 closes first, so the end becomes "Close".
    const untilClosing = !range.end.isAfter(first.isAfter(last) ? last.add(1, 'day') : last);
    if (untilClosing) end = 'Close';
    else if (!range.start.isBefore(first)) start = 'Open';
  }
  if (['24:00', '00:00', '23:59'].includes(end)) end = 'Close';
  if (['24:00', '00:00'].includes(start)) start = 'Open';
  return { startTime: start, endTime: end };
}

/**
 * Counts from midnight of the day on which the range starts, so "24:00" becomes the following
 * midnight.
 */
function at({ start }: CalendarRange, time: string) {
  const [hour = 0, minute = 0] = time.split(':').map(Number);
  return start.startOf('day').add(hour * 60 + minute, 'minute');
}

function inShort(days: string[], openDays: number): string[] {
  // Compares with the days the restaurant is open, so Monday to Friday is "Everyday" if it opens
  // on five days.
  if (days.length === openDays) return ['Everyday'];
  if (days.join() === 'Saturday,Sunday') return ['Weekends'];
  return days.join() === workdays.join() ? ['Weekdays'] : days;
}
