import { LoggerService } from '../logger/logger.service';
import { BaseModel } from '../record/base-model';
import type { Restaurant } from '../restaurant/restaurant';
import type { Dayjs } from '../time/dayjs';
import { weekdays } from '../time/weekdays';
import { Metadata } from './metadata-entry';

const logger = new LoggerService('AvailabilitySchedule');

const shorthands: Partial<Record<string, string[]>> = {
  everyday: [...weekdays.slice(1), 'Sunday'],
  weekdays: weekdays.slice(1, 6),
  weekends: ['Saturday', 'Sunday'],
};

interface ScheduleData {
  day?: string | string[] | null;
  startTime?: string | null;
  endTime?: string | null;
  storeIds?: string | string[] | null;
}

/** Weekly hours when a product or category can be ordered. */
export class AvailabilitySchedule extends BaseModel {
  /** Weekday names, or "everyday", "weekdays", "weekends". */
  day: string[] = [];
  /** In the format HH:mm. */
  startTime: string | null = null;
  endTime: string | null = null;
  /** External references of the restaurants to which it applies; empty for all. */
  storeIds: string[] = [];

  constructor(data?: ScheduleData, restaurant?: Restaurant | null) {
    super();
    this.initialize(data);
    if (!data) return;
    const business = restaurant?.getHours('business');
    this.day = splitAtCommas(data.day ?? 'everyday').map(fullDayName);
    this.storeIds = splitAtCommas(data.storeIds ?? []);
    if (!this.startTime || /^open$/i.test(this.startTime))
      this.startTime = business?.start ?? '00:00';
    if (!this.endTime || /close|^24:00$/i.test(this.endTime))
      this.endTime = business?.end ?? '23:59';
  }

  /** Whether the time is in these hours, including both ends. Uses the UTC offset of `time`. */
  covers(time: Dayjs): boolean {
    const start = minuteOfDay(this.startTime);
    const end = minuteOfDay(this.endTime);
    const now = time.hour() * 60 + time.minute();
    const isOn = (day: number) => this.days().includes(weekdays[(day + 7) % 7]!);

    if (start <= end) return isOn(time.day()) && start <= now && now <= end;
    // Hours such as 22:00 to 02:00: check those of today and of yesterday.
    return (isOn(time.day()) && start <= now) || (isOn(time.day() - 1) && now <= end);
  }

  appliesTo(extref: string | undefined): boolean {
    return !this.storeIds.length || (extref !== undefined && this.storeIds.includes(extref));
  }

  /** Returns the weekdays to which it applies. */
  days(): string[] {
    return this.day.flatMap((day) => shorthands[day.toLowerCase()] ?? day);
  }
}

/**
 * Reads the schedules from a record's metadata. Every entry with "availability" in its key contains
 * one schedule or a list, as JSON. Invalid entries are skipped.
 */
export function schedulesIn(
  { name, metadata }: { name?: string | null; metadata?: Metadata },
  restaurant: Restaurant | null | undefined,
): AvailabilitySchedule[] {
  const entries = metadata?.filter(({ key }) => key?.includes('availability')) ?? [];
  return entries.flatMap(({ value }) => {
    const json = (value ?? '').replaceAll('\\', '');
    try {
      const schedules = JSON.parse(json) as ScheduleData | ScheduleData[];
      return [schedules].flat().map((schedule) => new AvailabilitySchedule(schedule, restaurant));
    } catch (error) {
      logger.error('metadata error in: ', name);
      logger.log(json);
      logger.error('error - ', error);
      return [];
    }
  });
}

function splitAtCommas(value: string | string[]): string[] {
  // `String()` joins a list with commas, and also converts numbers in it.
  return String(value)
    .split(',')
    .map((part) => part.trim())
    .filter(Boolean);
}

function fullDayName(day: string): string {
  if (/weekend|weekday|everyday/i.test(day)) return day;
  const name = day.toLowerCase();
  return (
    weekdays.find((weekday) => name.length > 1 && weekday.toLowerCase().startsWith(name)) ?? day
  );
}

export function minuteOfDay(time: string | null): number {
  const [hours = 0, minutes = 0] = (time ?? '').split(':').map(Number);
  return hours * 60 + minutes;
}
