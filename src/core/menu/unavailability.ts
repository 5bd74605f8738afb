import type { Basket } from '../basket/basket';
import { handoffFactsOf } from '../basket/handoff-mode';
import type { CalendarRange } from '../restaurant/calendar';
import type { Restaurant } from '../restaurant/restaurant';
import { translate } from '../texts/translate';
import { dayjs } from '../time/dayjs';
import { weekdays } from '../time/weekdays';
import { AvailabilitySchedule, minuteOfDay } from './availability-schedule';
import type { CategoryProduct } from './category-product';

const day = 24 * 60;

/** Why a product can't be ordered. */
export interface Unavailability {
  /** What the guest can change to order it. Nothing helps for sold-out products. */
  because: 'time' | 'handoff' | 'soldOut';
  /** Text such as "Served Weekdays, Open to 11:00 AM" or "Not available for delivery". */
  note: string;
}

export const soldOut = (): Unavailability => ({
  because: 'soldOut',
  note: translate('Common.Labels.item_unavailable'),
});

/**
 * Returns why the product isn't available for this basket's time and handoff mode, or undefined if
 * it is.
 */
export function unavailabilityOf(
  product: CategoryProduct,
  basket: Basket | null | undefined,
): Unavailability | undefined {
  if (product.availability?.isdisabled) return soldOut();
  // If the bag is at another restaurant, its time and handoff mode here are unknown.
  const restaurant = product.category?.menu?.restaurant;
  if (!basket || (restaurant && restaurant.id !== basket.vendorid)) return undefined;

  if (product.unavailablehandoffmodes?.includes(basket.deliverymode)) {
    const mode = translate(handoffFactsOf(basket.deliverymode).label).toLowerCase();
    return { because: 'handoff', note: translate('Common.Labels.Product.not_for', { mode }) };
  }
  if (product.isAvailable(basket)) return undefined;
  const hours = hoursOf(product, basket.restaurant).join('; ');
  const note = hours
    ? translate('Common.Labels.Product.served', { hours })
    : translate('Common.Labels.Product.off_time');
  return { because: 'time', note };
}

/** Returns the product's hours, such as "Weekends, 7:00 AM to Close". */
function hoursOf(
  { metaAvailability = [], times }: CategoryProduct,
  restaurant: Restaurant | null | undefined,
): string[] {
  const windows = times ?? [];
  const ofOneDay = windows
    .filter(({ from, to }) => from.day === to.day)
    .map(
      ({ from, to }) =>
        new AvailabilitySchedule({ day: from.day, startTime: from.time, endTime: to.time }),
    );
  const ranges = returnNewRanges([...metaAvailability, ...ofOneDay], restaurant) ?? [];
  return [
    ...ranges.map(({ day, startTime, endTime }) =>
      translate('Common.Labels.Product.hours', {
        days: day.join(', '),
        start: timeLabel(startTime),
        end: timeLabel(endTime),
      }),
    ),
    ...windows
      .filter(({ from, to }) => from.day !== to.day)
      .map(({ from, to }) =>
        [from, to].map(({ day, time }) => `${day} ${timeLabel(time)}`).join(' to '),
      ),
  ];
}

/**
 * Returns schedules for display: days with the same hours are combined, and hours are compared with
 * the restaurant's, so "11:00 to 14:30" can become "11:00 to Close".
 */
export function returnNewRanges(
  schedules: AvailabilitySchedule[] | null | undefined,
  restaurant: Restaurant | null | undefined,
): AvailabilitySchedule[] | undefined {
  const business = restaurant?.getBusinessHours();
  const here = schedules?.filter((schedule) => schedule.appliesTo(restaurant?.extref));
  if (!business || !here?.length) return undefined;

  const merged = new Map<string, AvailabilitySchedule>();
  for (const schedule of here) {
    for (const day of schedule.days()) {
      const openRange = business.ranges.find(({ start }) => weekdays[start.day()] === day);
      const { startTime, endTime } = compareWithOpenHours(schedule, openRange);
      const hours = `${startTime} ${endTime}`;
      const range =
        merged.get(hours) ??
        Object.assign(new AvailabilitySchedule(), { startTime, endTime, day: [] });
      merged.set(hours, range);
      if (!range.day.includes(day)) range.day.push(day);
    }
  }
  const ranges = [...merged.values()];
  const openDays = new Set(business.ranges.map(({ start }) => start.day())).size;
  for (const range of ranges) range.day = summarizeDays(range.day, openDays);
  return ranges;
}

/** Replaces times with "Open" and "Close" if they match the restaurant's hours. */
function compareWithOpenHours(
  { startTime, endTime }: AvailabilitySchedule,
  openRange: CalendarRange | undefined,
): { startTime: string | null; endTime: string | null } {
  const start = minuteOfDay(startTime);
  const end = minuteOfDay(endTime);
  const opens = openRange ? openRange.start.hour() * 60 + openRange.start.minute() : Infinity;
  const closes = openRange ? opens + openRange.end.diff(openRange.start, 'minute') : Infinity;
  const endsAtClosing = closes <= (end < start ? end + day : end);
  const startsAtOpening = !!openRange && !endsAtClosing && opens >= start;
  return {
    startTime: startsAtOpening || start % day === 0 ? 'Open' : startTime,
    endTime: endsAtClosing || [0, day - 1].includes(end % day) ? 'Close' : endTime,
  };
}

function summarizeDays(days: string[], openDays: number): string[] {
  const weekend = days.filter((day) => day.startsWith('S'));
  if (days.length === openDays) return ['Everyday'];
  if (days.length === 2 && weekend.length === 2) return ['Weekends'];
  return days.length === 5 && !weekend.length ? ['Weekdays'] : days;
}

/** Returns "Open", "Close" or a time such as "11:00 AM". */
function timeLabel(time: string | null): string {
  return time && /\d/.test(time)
    ? dayjs.utc(0).add(minuteOfDay(time), 'minute').format('h:mm\u00a0A')
    : `${time}`;
}
