import type { Basket } from '../basket/basket';
import { libraryEnvironment } from '../config/environment';
import { ordinal } from '../texts/ordinal';
import { translate } from '../texts/translate';
import type { Dayjs } from '../time/dayjs';
import type { Order } from './order';

// When food is ready, in words: each screen says it in its own way, with the same rules.

/** How long the kitchen takes, give or take: "Est. time 9-14 min"; empty while nobody knows. */
export function estimateLabel(basket: Basket): string {
  return readyRange(basket) ?? estimate(basket, 'Order.estimated_time');
}

function estimate(basket: Basket, text: string): string {
  const minutes = kitchenTime(basket);
  return minutes ? translate(text, { minutes: `${Math.max(0, minutes - 3)}-${minutes + 2}` }) : '';
}

/** "10 - 15 minutes", in builds that promise a range; only for what is wanted at once. */
export function readyRange(wanted: Basket | Order): string | undefined {
  const { showTimeReadyRange, orderWindow, emptyBasketLeadTime } = libraryEnvironment;
  if (!showTimeReadyRange) return undefined;
  const isPlaced = 'timeplaced' in wanted;
  const { lower, upper } = isPlaced || !wanted.isEmpty() ? orderWindow : emptyBasketLeadTime;
  const minutes = isPlaced ? promisedTime(wanted) : kitchenTime(wanted);
  return translate('Order.minutes_between', { least: minutes + lower, most: minutes + upper });
}

function promisedTime({ timeplaced, readytime }: Order): number {
  const { offsetOrderTime, orderTimeOffsetMinutes, orderWindow } = libraryEnvironment;
  const minutes = (timeplaced && readytime?.diff(timeplaced, 'minute')) ?? 0;
  return offsetOrderTime ? Math.max(minutes, orderTimeOffsetMinutes - orderWindow.lower) : minutes;
}

function kitchenTime(basket: Basket): number {
  const untilReady = basket.getEarliestReadyTime().diff(basket.getCurrentTime(), 'minute');
  return Math.max(0, basket.leadtimeestimateminutes || untilReady);
}

/** "ASAP" or "3/10 at 12:00 PM"; while the restaurant is closed, "Opens tomorrow at 8:00 AM" */
export function orderTimeLabel(basket: Basket): string {
  if (basket.inASAPMode()) {
    return openingLabel(basket) ?? readyRange(basket) ?? translate('Common.Labels.asap');
  }
  return hourWanted(basket)?.format('M/D [at] h:mm A') ?? '';
}

/** "ASAP, Est. time 9-14 min" or "Scheduled, March 10th, 2026 at 12:00 PM" */
export function fullOrderTimeLabel(basket: Basket): string {
  if (basket.inASAPMode()) {
    const asap = [translate('Common.Labels.asap'), estimateLabel(basket)];
    return openingLabel(basket) ?? asap.filter(Boolean).join(', ');
  }
  const time = hourWanted(basket);
  const scheduled = translate('Common.Labels.Scheduled');
  return time
    ? `${scheduled}, ${time.format(`${monthAndDay(time)}, YYYY [at] h:mm A`)}`
    : scheduled;
}

/** "ASAP (est. 9-14 minutes)", "Today at 9:15 AM" or "March 12th, 2026 at 9:15 AM" */
export function dayAndTimeLabel(basket: Basket): string {
  if (basket.inASAPMode()) {
    const asap = translate('Common.Labels.asap');
    const minutes = readyRange(basket) ?? estimate(basket, 'Order.estimated_minutes');
    return openingLabel(basket) ?? (minutes ? `${asap} (${minutes})` : asap);
  }
  if (!basket.restaurant) return '';
  const time = basket.timewanted ?? basket.getEarliestReadyTime();
  return startOfSentence(timeInWords(time, basket.getCurrentTime(), `${monthAndDay(time)}, YYYY`));
}

/** A remembered basket has the hours of the device until its restaurant is there. */
function hourWanted({ restaurant, timewanted }: Basket): Dayjs | null | undefined {
  return restaurant && timewanted;
}

function openingLabel(basket: Basket): string | undefined {
  const opening = basket.getOpening();
  return opening && opensAtLabel(opening, basket.getCurrentTime());
}

/** "Opens tomorrow at 8:00 AM" or "Opens on Thursday at 8:00 AM" */
export function opensAtLabel(opening: Dayjs, now: Dayjs): string {
  return translate('Order.opens_at', { time: timeInWords(opening, now, '[on] dddd') });
}

/** "Today, March 10th" */
export function dateLabel(day: Dayjs, now: Dayjs): string {
  return `${startOfSentence(dayInWords(day, now, 'dddd'))}, ${day.format(monthAndDay(day))}`;
}

/** "Today at 9:15 AM" or "03/08 at 9:15 AM"; without a ready time "03/08", when it was placed. */
export function readyAtLabel(order: Order): string {
  const { readytime: ready, timeplaced: placed } = order;
  const now = order.getCurrentTime();
  if (ready) return startOfSentence(timeInWords(ready, now, 'MM/DD'));
  return placed ? startOfSentence(dayInWords(placed, now, 'MM/DD')) : '';
}

/** "Today, Mar 10" */
export function shortDateLabel(day: Dayjs, now: Dayjs): string {
  return `${startOfSentence(dayInWords(day, now, 'dddd'))}, ${day.format('MMM D')}`;
}

/** "today" and "tomorrow"; other days in the given format. */
export function dayInWords(day: Dayjs, now: Dayjs, format: string): string {
  if (day.isSame(now, 'day')) return 'today';
  return day.isSame(now.add(1, 'day'), 'day') ? 'tomorrow' : day.format(format);
}

/** "tomorrow at 9:15 AM"; days after that in the given format. */
function timeInWords(time: Dayjs, now: Dayjs, dayFormat: string): string {
  return `${dayInWords(time, now, dayFormat)} at ${time.format('h:mm A')}`;
}

function monthAndDay(day: Dayjs): string {
  return `MMMM [${ordinal(day.date())}]`;
}

function startOfSentence(text: string): string {
  return text.charAt(0).toUpperCase() + text.slice(1);
}
