import type { Basket } from '../basket/basket';
import { handoffModes } from '../basket/handoff-mode';
import type { CalendarRange } from '../restaurant/calendar';
import type { Restaurant } from '../restaurant/restaurant';
import { translate } from '../texts/translate';
import { dayjs } from '../time/dayjs';
import { weekdays } from '../time/weekdays';
import { AvailabilitySchedule, minuteOfDay } from './availability-schedule';
import type { CategoryProduct } from './category-product';

const day = 24 * 60;

/** What keeps a dish out of the bag. */
export interface Unavailability {
  /** What the guest could change about the order; nothing helps when it is sold out. */
  because: 'time' | 'handoff' | 'soldOut';
  /** "Weekdays, Open to 11:00 AM" or "Not available for delivery" */
  note: string;
}

export const soldOut = (): Unavailability => ({
  because: 'soldOut',
  note: translate('Common.Labels.item_unavailable'),
});

/** Nothing when the dish can be had at the order's time and in its way of getting it. */
export function unavailabilityOf(
  product: CategoryProduct,
  basket: Basket | null | undefined,
): Unavailability | undefined {
  if (product.availability?.isdisabled) return soldOut();
  // As long as the bag is at another restaurant, nobody knows for when and how it will be here.
  const restaurant = product.category?.menu?.restaurant;
  if (!basket || (restaurant && restaurant.id !== basket.vendorid)) return undefined;

  if (product.unavailablehandoffmodes?.includes(basket.deliverymode)) {
    const mode = translate(handoffModes[basket.deliverymode].label).toLowerCase();
    return { because: 'handoff', note: translate('Common.Labels.Product.not_for', { mode }) };
  }
  if (product.isAvailable(basket)) return undefined;
  const hours = hoursOf(product, basket.restaurant).join('; ');
  return { because: 'time', note: hours || translate('Common.Labels.Product.off_time') };
}

/** When it can be had, in words: "Weekends, 7:00 AM to Close". */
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
        start: clockTime(startTime),
        end: clockTime(endTime),
      }),
    ),
    ...windows
      .filter(({ from, to }) => from.day !== to.day)
      .map(({ from, to }) =>
        [from, to].map(({ day, time }) => `${day} ${clockTime(time)}`).join(' to '),
      ),
  ];
}

/**
 * Schedules as guests read them, beside the hours of the restaurant: "Weekdays" from "Open" to
 * "11:00". Days with the same hours stand together.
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
      const open = business.ranges.find(({ start }) => weekdays[start.day()] === day);
      const { startTime, endTime } = besideOpenHours(schedule, open);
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
  for (const range of ranges) range.day = inOneWord(range.day, openDays);
  return ranges;
}

/** A dish that is there until the restaurant closes, or from when it opens, has no time of its own. */
function besideOpenHours(
  { startTime, endTime }: AvailabilitySchedule,
  open: CalendarRange | undefined,
): { startTime: string | null; endTime: string | null } {
  const start = minuteOfDay(startTime);
  const end = minuteOfDay(endTime);
  const opens = open ? open.start.hour() * 60 + open.start.minute() : Infinity;
  const closes = open ? opens + open.end.diff(open.start, 'minute') : Infinity;
  const isToClose = closes <= (end < start ? end + day : end);
  const isFromOpen = !!open && !isToClose && opens >= start;
  return {
    startTime: isFromOpen || start % day === 0 ? 'Open' : startTime,
    endTime: isToClose || [0, day - 1].includes(end % day) ? 'Close' : endTime,
  };
}

function inOneWord(days: string[], openDays: number): string[] {
  const weekend = days.filter((day) => day.startsWith('S'));
  if (days.length === openDays) return ['Everyday'];
  if (days.length === 2 && weekend.length === 2) return ['Weekends'];
  return days.length === 5 && !weekend.length ? ['Weekdays'] : days;
}

/** "Open", or "11:00 AM" */
function clockTime(time: string | null): string {
  return time && /\d/.test(time)
    ? dayjs.utc(0).add(minuteOfDay(time), 'minute').format('h:mm\u00a0A')
    : `${time}`;
}
