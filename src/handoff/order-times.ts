// The times at which a guest can have the food.
import type { Basket } from '../core/basket/basket';
import { libraryEnvironment } from '../core/config/environment';
import { dateLabel } from '../core/order/ready-time';
import type { CalendarRange } from '../core/restaurant/calendar';
import type { Restaurant } from '../core/restaurant/restaurant';
import type { Dayjs } from '../core/time/dayjs';
import { checkStoreIsOpen, servingCalendar } from './opening-hours';

// When a basket can be had at a restaurant, as functions of the two and of the present time.

/** A day on which the guest can have the food, with its times a quarter of an hour apart. */
export interface DropdownDate {
  day: Dayjs;
  /** "Today, March 10th" */
  label: string;
  times: Dayjs[];
}

/** Whether the kitchen can begin at once; `busyUntil` is for how long it has asked to be spared. */
export function isAsapAvailable(
  restaurant: Restaurant | null | undefined,
  basket: Basket | null | undefined,
  now: Dayjs,
  busyUntil?: Dayjs | null,
): boolean {
  return !busyUntil?.isAfter(now) && isServedAt(restaurant, basket, now, now);
}

/** Whether the basket could be had at a time that is not over yet. */
export function isServedAt(
  restaurant: Restaurant | null | undefined,
  basket: Basket | null | undefined,
  time: Dayjs,
  now: Dayjs,
): boolean {
  if (time.isBefore(now) || (mustBeAdvance(basket) && time.isSame(now, 'day'))) return false;
  return checkStoreIsOpen(restaurant, basket, time);
}

/** The days and times that a later order can choose from. */
export function getAcceptableOrderDates(
  restaurant: Restaurant,
  basket: Basket,
  now: Dayjs,
): DropdownDate[] {
  const ready = basket.getEarliestReadyTime();
  // A basket that has been lying around still has the ready time of when it was last read.
  const earliest = ready.isBefore(now) ? now : ready;
  // Before opening nobody is in a hurry: the first times are free even if the bag fills slowly.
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

/** Quarters of an hour, counted from the hour in which the restaurant opens. */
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

/** Midnight as closing time belongs to the next day only where that day has hours of its own. */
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

/** Where the restaurant does not say how far ahead it takes orders, there is one day to choose. */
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
