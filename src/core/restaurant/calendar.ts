import { BaseModel, DataOf, unset } from '../record/base-model';
import type { Dayjs } from '../time/dayjs';
import { offsetOf, readRestaurantTime } from '../time/restaurant-time';

export type CalendarType =
  'business' | 'carryout' | 'curbsidepickup' | 'drivethru' | 'delivery' | 'dispatch';

/** The hours of one service, such as curbside pickup. */
export class Calendar extends BaseModel {
  created_at: string | null = null;
  updated_at: string | null = null;
  id: number | null = null;
  label: string | null = null;
  store_id: number | null = null;
  type: CalendarType = unset;
  ranges: CalendarRange[] = [];
  /** In hours. */
  utcoffset: number | null = null;
  /** The same hours for every day, if the platform sends them. */
  declare start?: string;
  declare end?: string;

  constructor(data?: DataOf<Calendar>) {
    super();
    this.initialize(data);
    const { utcoffset } = this;
    // Closed days can come without times.
    const openRanges = (data?.ranges ?? []).filter(({ start, end }) => start && end);
    this.ranges = openRanges.map((range) => new CalendarRange({ ...range, utcoffset }));
  }

  /** Includes both the first and the last minute of a range. */
  covers(time: Dayjs): boolean {
    return this.ranges.some(({ start, end }) => !time.isBefore(start) && !time.isAfter(end));
  }

  openingAfter(time: Dayjs): Dayjs | undefined {
    return this.ranges.find(({ start }) => start.isAfter(time))?.start;
  }
}

/** One opening and closing time, in the restaurant's time. */
export class CalendarRange extends BaseModel {
  calendar_id: number | null = null;
  created_at: string | null = null;
  updated_at: string | null = null;
  start: Dayjs = unset;
  end: Dayjs = unset;
  id: number | null = null;
  /** From "Sun" to "Sat". */
  weekday: string = unset;
  utcoffset: number | null = null;

  constructor(data: DataOf<CalendarRange>) {
    super();
    this.initialize(data);
    const offset = Number(offsetOf(this));
    this.start = readRestaurantTime(this.start, offset);
    this.end = readRestaurantTime(this.end, offset);
  }
}
