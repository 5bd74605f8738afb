import { clock } from './clock';
import { dayjs, Dayjs } from './dayjs';
import { presentTime } from './present';

/** How the ordering platform writes times: the restaurant's wall clock, without a zone. */
const platformTime = /(\d{1,4})(\d{1,2})(\d{1,2}) (\d{1,2}):(\d{1,2})/;
/** How a basket notes its time for restaurants: with the offset of that day, which may be another by now. */
const notedTime = /^(\d{4})-(\d{2})-(\d{2})T(\d{2}):(\d{2}).*[+-]\d{2}:\d{2}$/;
const storedTime = /^\d{4}-\d{2}-\d{2}T\d{2}:\d{2}:\d{2}(\.\d{1,3})?Z$/;

/**
 * The time that a text of the ordering platform or of our own storage names, shown by the clock of
 * a restaurant at `utcoffset` hours. A text of another form gives the present time.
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

/** The wall clock of a time as the ordering platform writes it. */
export function writeRestaurantTime(time: Dayjs): string {
  return time.format('YYYYMMDD HH:mm');
}

/** The present time by the clock of a restaurant at `utcoffset` hours; signals that ask it follow it. */
export function restaurantNow(utcoffset: number): Dayjs {
  return dayjs(presentTime()).utcOffset(utcoffset);
}

/** A restaurant's offset in hours; the device's own where the restaurant or its offset is unknown. */
export function offsetOf(restaurant: { utcoffset: number | null } | null | undefined): number {
  return restaurant?.utcoffset ?? dayjs().utcOffset() / 60;
}
