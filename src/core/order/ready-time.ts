import type { Basket } from '../basket/basket';
import { libraryEnvironment } from '../config/environment';
import { ordinal } from '../texts/ordinal';
import { translate } from '../texts/translate';
import type { Dayjs } from '../time/dayjs';
import type { Order } from './order';

// Labels for the time when an order is ready. Screens use different formats but share the rules.

/** Returns the estimate as a range, such as "Est. time 9-14 min"; empty if it's unknown. */
export function estimateLabel(basket: Basket): string {
  return readyRangeLabel(basket) ?? estimate(basket, 'Order.estimated_time');
}

function estimate(basket: Basket, text: string): string {
  const minutes = kitchenMinutes(basket);
  return minutes ? translate(text, { minutes: `${Math.max(0, minutes - 3)}-${minutes + 2}` }) : '';
}

/**
 * Returns "10 - 15 minutes" in builds with `showTimeReadyRange`, otherwise undefined. Only for ASAP
 * orders.
 */
export function readyRangeLabel(wanted: Basket | Order): string | undefined {
  const { showTimeReadyRange, orderWindow, emptyBasketLeadTime } = libraryEnvironment;
  if (!showTimeReadyRange) return undefined;
  const isPlaced = 'timeplaced' in wanted;
  const { lower, upper } = isPlaced || !wanted.isEmpty() ? orderWindow : emptyBasketLeadTime;
  const minutes = isPlaced ? promisedMinutes(wanted) : kitchenMinutes(wanted);
  return translate('Order.minutes_between', { least: minutes + lower, most: minutes + upper });
}

function promisedMinutes({ timeplaced, readytime }: Order): number {
  const { offsetOrderTime, orderTimeOffsetMinutes, orderWindow } = libraryEnvironment;
  const minutes = (timeplaced && readytime?.diff(timeplaced, 'minute')) ?? 0;
  return offsetOrderTime ? Math.max(minutes, orderTimeOffsetMinutes - orderWindow.lower) : minutes;
}

function kitchenMinutes(basket: Basket): number {
  const untilReady = basket.getEarliestReadyTime().diff(basket.getCurrentTime(), 'minute');
  return Math.max(0, basket.leadtimeestimateminutes || untilReady);
}

/**
 * Returns "ASAP" or "3/10 at 12:00 PM"; while the restaurant is closed, "Opens tomorrow at 8:00
 * AM".
 */
export function orderTimeLabel(basket: Basket): string {
  if (basket.inASAPMode()) {
    return openingLabel(basket) ?? readyRangeLabel(basket) ?? translate('Common.Labels.asap');
  }
  return requestedTime(basket)?.format('M/D [at] h:mm A') ?? '';
}

/** Returns "ASAP, Est. time 9-14 min" or "Scheduled, March 10th, 2026 at 12:00 PM". */
export function fullOrderTimeLabel(basket: Basket): string {
  if (basket.inASAPMode()) {
    const asap = [translate('Common.Labels.asap'), estimateLabel(basket)];
    return openingLabel(basket) ?? asap.filter(Boolean).join(', ');
  }
  const time = requestedTime(basket);
  const scheduled = translate('Common.Labels.Scheduled');
  return time
    ? `${scheduled}, ${time.format(`${monthAndDay(time)}, YYYY [at] h:mm A`)}`
    : scheduled;
}

/** Returns "ASAP (est. 9-14 minutes)", "Today at 9:15 AM" or "March 12th, 2026 at 9:15 AM". */
export function dayAndTimeLabel(basket: Basket): string {
  if (basket.inASAPMode()) {
    const asap = translate('Common.Labels.asap');
    const minutes = readyRangeLabel(basket) ?? estimate(basket, 'Order.estimated_minutes');
    return openingLabel(basket) ?? (minutes ? `${asap} (${minutes})` : asap);
  }
  if (!basket.restaurant) return '';
  const time = basket.timewanted ?? basket.getEarliestReadyTime();
  return startOfSentence(timeInWords(time, basket.getCurrentTime(), `${monthAndDay(time)}, YYYY`));
}

/**
 * Returns nothing until the restaurant is loaded, because a stored basket's time would show in the
 * device's time zone.
 */
function requestedTime({ restaurant, timewanted }: Basket): Dayjs | null | undefined {
  return restaurant && timewanted;
}

function openingLabel(basket: Basket): string | undefined {
  const opening = basket.getOpening();
  return opening && opensAtLabel(opening, basket.getCurrentTime());
}

/** Returns "Opens tomorrow at 8:00 AM" or "Opens on Thursday at 8:00 AM". */
export function opensAtLabel(opening: Dayjs, now: Dayjs): string {
  return translate('Order.opens_at', { time: timeInWords(opening, now, '[on] dddd') });
}

/** Returns a date such as "Today, March 10th". */
export function dateLabel(day: Dayjs, now: Dayjs): string {
  return `${startOfSentence(dayInWords(day, now, 'dddd'))}, ${day.format(monthAndDay(day))}`;
}

/**
 * Returns "Today at 9:15 AM" or "03/08 at 9:15 AM". Without a ready time, returns the day when the
 * order was placed.
 */
export function readyAtLabel(order: Order): string {
  const { readytime: ready, timeplaced: placed } = order;
  const now = order.getCurrentTime();
  if (ready) return startOfSentence(timeInWords(ready, now, 'MM/DD'));
  return placed ? startOfSentence(dayInWords(placed, now, 'MM/DD')) : '';
}

/** Returns a date such as "Today, Mar 10". */
export function shortDateLabel(day: Dayjs, now: Dayjs): string {
  return `${startOfSentence(dayInWords(day, now, 'dddd'))}, ${day.format('MMM D')}`;
}

/** Returns "today", "tomorrow" or the day in the given format. */
export function dayInWords(day: Dayjs, now: Dayjs, format: string): string {
  if (day.isSame(now, 'day')) return 'today';
  return day.isSame(now.add(1, 'day'), 'day') ? 'tomorrow' : day.format(format);
}

/** Returns "tomorrow at 9:15 AM"; later days use the given format. */
function timeInWords(time: Dayjs, now: Dayjs, dayFormat: string): string {
  return `${dayInWords(time, now, dayFormat)} at ${time.format('h:mm A')}`;
}

function monthAndDay(day: Dayjs): string {
  return `MMMM [${ordinal(day.date())}]`;
}

function startOfSentence(text: string): string {
  return text.charAt(0).toUpperCase() + text.slice(1);
}
