// Checks of opening hours. A restaurant can have different hours for each handoff mode.
import type { Basket } from '../core/basket/basket';
import type { Calendar, CalendarType } from '../core/restaurant/calendar';
import type { Restaurant } from '../core/restaurant/restaurant';
import type { Dayjs } from '../core/time/dayjs';
import { offsetOf, restaurantNow } from '../core/time/restaurant-time';

/** Returns whether the restaurant serves the basket's handoff mode at this time. */
export function checkStoreIsOpen(
  restaurant: Restaurant | null | undefined,
  basket: Basket | null | undefined,
  time: Dayjs | undefined = basket?.getTimeWanted(),
): boolean {
  return !!time && !!servingCalendar(restaurant, basket)?.covers(time);
}

/** Returns the calendar of the basket's handoff mode, or the general hours if it has none. */
export function servingCalendar(
  restaurant: Restaurant | null | undefined,
  basket: Basket | null | undefined,
): Calendar | null | undefined {
  return restaurant?.getServingHours(basket?.getCalendarKey() ?? 'business');
}

/** Returns whether the restaurant serves the basket's handoff mode at any time today. */
export function opensToday(restaurant: Restaurant, basket: Basket | undefined): boolean {
  const now = restaurantNow(restaurant.utcoffset);
  const calendar = servingCalendar(restaurant, basket);
  return (
    !!calendar &&
    (calendar.covers(now) || calendar.ranges.some(({ start }) => start.isSame(now, 'day')))
  );
}

/** Returns whether this calendar is open at the basket's order time, by default now. */
export function isOpenByHandoff(
  restaurant: Restaurant | null | undefined,
  type: CalendarType,
  basket?: Basket | null,
): boolean {
  const time = basket?.getTimeWanted() ?? restaurantNow(offsetOf(restaurant));
  return !!restaurant?.getHours(type)?.covers(time);
}

/** Formats "7:00 AM to 2:30 PM" as "7:00 AM - 2:30 PM", or for today as "7:00 AM until 2:30 PM". */
export function formatHours(label: string, today = false): string {
  return label.replaceAll('to', today ? 'until' : '-').replace('midnight', '12:00 AM');
}
