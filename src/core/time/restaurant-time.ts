import { clock } from './clock';
import { dayjs, Dayjs } from './dayjs';
import { presentTime } from './present';

/** The ordering platform's format: the restaurant's local time without a zone. */
const platformTime = /(\d{1,4})(\d{1,2})(\d{1,2}) (\d{1,2}):(\d{1,2})/;
/**
 * The format in baskets: local time with that day's UTC offset, which can differ from the current
 * one.
 */
const notedTime = /^(\d{4})-(\d{2})-(\d{2})T(\d{2}):(\d{2}).*[+-]\d{2}:\d{2}$/;
const storedTime = /^\d{4}-\d{2}-\d{2}T\d{2}:\d{2}:\d{2}(\.\d{1,3})?Z$/;

/**
 * Parses a time from the ordering platform or from storage. The result is in the restaurant's time
 * zone (`utcoffset` in hours). Other formats return the current time.
 */
export function readRestaurantTime(value: string | Dayjs, utcoffset: number): Dayjs {
  if (dayjs.isDayjs(value)) return value.utcOffset(utcoffset);

  const parts = (platformTime.exec(value) ?? notedTime.exec(value))?.slice(1).map(Number);
  if (parts) {
    const [year, month, day, hour, minute] = parts as [number, number, number, number, number];
    return dayjs.utc(Date.UTC(year, month - 1, day, hour, minute)).utcOffset(utcoffset, true);
  }
  return dayjs(storedTime.test(value) ? value : clock.now()).utcOffset(utcoffset);
}

/** Formats a local time for the ordering platform. */
export function writeRestaurantTime(time: Dayjs): string {
  return time.format('YYYYMMDD HH:mm');
}

/**
 * Returns the current time at a restaurant (`utcoffset` in hours). Signals that call this update as
 * time passes.
 */
export function restaurantNow(utcoffset: number): Dayjs {
  return dayjs(presentTime()).utcOffset(utcoffset);
}

/** Returns a restaurant's UTC offset in hours, or the device's if it's unknown. */
export function offsetOf(restaurant: { utcoffset: number | null } | null | undefined): number {
  return restaurant?.utcoffset ?? dayjs().utcOffset() / 60;
}
