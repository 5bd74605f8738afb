// When a restaurant serves an order, which differs with the way it is handed over.
import type { Basket } from '../core/basket/basket';
import type { Calendar, CalendarType } from '../core/restaurant/calendar';
import type { Restaurant } from '../core/restaurant/restaurant';
import type { Dayjs } from '../core/time/dayjs';
import { offsetOf, restaurantNow } from '../core/time/restaurant-time';

// When restaurants serve guests.

/** Whether a basket of this handoff mode could be had at the restaurant at this time. */
export function checkStoreIsOpen(
  restaurant: Restaurant | null | undefined,
  basket: Basket | null | undefined,
  time: Dayjs | undefined = basket?.getTimeWanted(),
): boolean {
  return !!time && !!servingCalendar(restaurant, basket)?.covers(time);
}

/** The calendar of the basket's handoff mode, or the general hours where there is none. */
export function servingCalendar(
  restaurant: Restaurant | null | undefined,
  basket: Basket | null | undefined,
): Calendar | null | undefined {
  return restaurant?.getServingHours(basket?.getCalendarKey() ?? 'business');
}

/** Whether a basket of this handoff mode could be had at the restaurant at some time of today. */
export function opensToday(restaurant: Restaurant, basket: Basket | undefined): boolean {
  const now = restaurantNow(restaurant.utcoffset);
  const calendar = servingCalendar(restaurant, basket);
  return (
    !!calendar &&
    (calendar.covers(now) || calendar.ranges.some(({ start }) => start.isSame(now, 'day')))
  );
}

/** Whether one calendar of a restaurant is open at the basket's wanted time, or now. */
export function isOpenByHandoff(
  restaurant: Restaurant | null | undefined,
  type: CalendarType,
  basket?: Basket | null,
): boolean {
  const time = basket?.getTimeWanted() ?? restaurantNow(offsetOf(restaurant));
  return !!restaurant?.getHours(type)?.covers(time);
}

/** "7:00 AM to 2:30 PM" as it stands in a list of days: "7:00 AM - 2:30 PM", today "… until …". */
export function formatHours(label: string, today = false): string {
  return label.replaceAll('to', today ? 'until' : '-').replace('midnight', '12:00 AM');
}
