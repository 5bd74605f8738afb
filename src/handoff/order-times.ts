// The order times that a restaurant offers for a basket.
import type { Basket } from '../core/basket/basket';
import { libraryEnvironment } from '../core/config/environment';
import { dateLabel } from '../core/order/ready-time';
import type { CalendarRange } from '../core/restaurant/calendar';
import type { Restaurant } from '../core/restaurant/restaurant';
import type { Dayjs } from '../core/time/dayjs';
import { checkStoreIsOpen, servingCalendar } from './opening-hours';

/** A day with its order times, 15 minutes apart. */
export interface DropdownDate {
  day: Dayjs;
  /** "Today, March 10th" */
  label: string;
  times: Dayjs[];
}

/** Returns whether ASAP orders are possible. A busy kitchen can pause them until `busyUntil`. */
export function isAsapAvailable(
  restaurant: Restaurant | null | undefined,
  basket: Basket | null | undefined,
  now: Dayjs,
  busyUntil?: Dayjs | null,
): boolean {
  return !busyUntil?.isAfter(now) && isServedAt(restaurant, basket, now, now);
}

/** Returns whether the restaurant serves the basket at this time and the time isn't in the past. */
export function isServedAt(
  restaurant: Restaurant | null | undefined,
  basket: Basket | null | undefined,
  time: Dayjs,
  now: Dayjs,
): boolean {
  if (time.isBefore(now) || (mustBeAdvance(basket) && time.isSame(now, 'day'))) return false;
  return checkStoreIsOpen(restaurant, basket, time);
}

/** Returns the days and times that the guest can choose for a later order. */
export function getAcceptableOrderDates(
  restaurant: Restaurant,
  basket: Basket,
  now: Dayjs,
): DropdownDate[] {
  const ready = basket.getEarliestReadyTime();
  // The ready time in an old basket may be in the past.
  const earliest = ready.isBefore(now) ? now : ready;
  // The earliest ready time moves back as the bag fills. Before opening, ignore it, because the
  // kitchen can still have the order ready for the first times.
  const from = checkStoreIsOpen(restaurant, basket, now) ? earliest : now;
  const ranges = rangesFor(restaurant, basket);
  const days: DropdownDate[] = [];

  for (const range of ranges) {
    if (lastOrder(range).isBefore(earliest)) continue;
    if (mustBeAdvance(basket) && range.start.isSame(now, 'day')) continue;
    for (const slot of slotsOf(range)) {
      if (slot.isBefore(from)) continue;
      let date = days.find(({ day }) => day.isSame(slot, 'day'));
      if (!date && allowNewDayCreation(slot, range, ranges, restaurant)) {
        date = { day: slot, label: dateLabel(slot, now), times: [] };
        days.push(date);
      }
      if (!date?.times.some((time) => time.isSame(slot))) date?.times.push(slot);
    }
  }
  return withinOrderDays(days, restaurant, now);
}

function rangesFor(restaurant: Restaurant, basket: Basket): CalendarRange[] {
  if (basket.isPickup()) return servingCalendar(restaurant, basket)?.ranges ?? [];
  if (!restaurant.canDeliver()) return [];
  const calendar = restaurant.getHours(restaurant.candeliver ? 'delivery' : 'dispatch');
  return (calendar ?? restaurant.getHours('business'))?.ranges ?? [];
}

/** Returns times every 15 minutes, starting at the full hour in which the restaurant opens. */
function slotsOf(range: CalendarRange): Dayjs[] {
  const slots: Dayjs[] = [];
  const last = lastOrder(range);
  let slot = range.start
    .startOf('hour')
    .add(libraryEnvironment.dosNotSupportOrdersAtOpeningOffset, 'minute');
  for (; !slot.isAfter(last); slot = slot.add(15, 'minute')) {
    if (!slot.isBefore(range.start)) slots.push(slot);
  }
  return slots;
}

function lastOrder({ end }: CalendarRange): Dayjs {
  return end.subtract(libraryEnvironment.dosNotSupportOrders2CloseOffset, 'minute');
}

/**
 * Returns whether a time may start a new day in the list. If the restaurant closes at midnight,
 * that time only counts as the next day if the restaurant opens on that day too.
 */
function allowNewDayCreation(
  slot: Dayjs,
  { end }: CalendarRange,
  ranges: CalendarRange[],
  restaurant: Restaurant,
): boolean {
  if (!slot.isSame(end)) return true;
  const opening = ranges.find(({ start }) => start.isSame(slot, 'day'))?.start;
  return !!opening && (restaurant.acceptsordersbeforeopening || !opening.isSame(slot));
}

/**
 * Removes days that are too far ahead. If the restaurant sets no limit, only the first day
 * remains.
 */
function withinOrderDays(
  days: DropdownDate[],
  { advanceorderdays }: Restaurant,
  now: Dayjs,
): DropdownDate[] {
  if (advanceorderdays === null) return days.slice(0, 1);
  const last = now.add(advanceorderdays, 'day');
  return days.filter(({ day }) => !day.isAfter(last, 'day'));
}

function mustBeAdvance(basket: Basket | null | undefined): boolean {
  return libraryEnvironment.deliveryMustBeAdvance && !!basket?.isInHouseDelivery();
}
