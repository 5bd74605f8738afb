import type { Basket } from '../basket/basket';
import { libraryEnvironment } from '../config/environment';
import { ordinal } from '../texts/ordinal';
import { translate } from '../texts/translate';
import type { Dayjs } from '../time/dayjs';
import type { Order } from './order';

// When food is ready, in words: each screen says it in its own way, with the same rules.

const labels = 'Order.ready_time_labels';

/** "Scheduled for pickup (today at 9:15 AM.)" */
export function waitTimeLabel(record: Basket | Order): string {
  const [head, time] = waitTime(record, translate(`${labels}.scheduled_for_pickup`));
  return time && `${head} (${time}.)`;
}

/** "Pickup Time" and "Today at 9:15 AM" */
export function splitWaitTimeLabel(record: Basket | Order): [head: string, time: string] {
  const [head, time] = waitTime(record, translate(`${labels}.Pickup_Time`));
  return [head, startOfSentence(time)];
}

/** "10 - 15 minutes" */
export function minutesLabel(record: Basket | Order): string {
  const { lower, upper } = minutesUntilReady(record);
  return `${lower} - ${upper} minutes`;
}

/** How long the kitchen takes, give or take: "Est. time 9-14 min" */
export function estimateLabel(basket: Basket): string {
  return `Est. time ${estimate(basket)} min`;
}

function estimate(basket: Basket): string {
  const untilReady = basket.getEarliestReadyTime().diff(basket.getCurrentTime(), 'minute');
  const minutes = basket.leadtimeestimateminutes || untilReady;
  return `${Math.max(0, minutes - 3)}-${Math.max(0, minutes) + 2}`;
}

/** "ASAP" or "3/10 at 12:00 PM"; while the restaurant is closed, "Opens tomorrow at 8:00 AM" */
export function orderTimeLabel(basket: Basket): string {
  if (basket.inASAPMode()) return openingLabel(basket) ?? translate('Common.Labels.asap');
  return basket.timewanted?.format('M/D [at] h:mm A') ?? '';
}

/** "ASAP, Est. time 9-14 min" or "Scheduled, March 10th, 2026 at 12:00 PM" */
export function fullOrderTimeLabel(basket: Basket): string {
  if (basket.inASAPMode()) {
    const asap = translate('Common.Labels.asap');
    return openingLabel(basket) ?? `${asap}, ${estimateLabel(basket)}`;
  }
  const { timewanted: time } = basket;
  const scheduled = translate('Common.Labels.Scheduled');
  return time
    ? `${scheduled}, ${time.format(`${monthAndDay(time)}, YYYY [at] h:mm A`)}`
    : scheduled;
}

/** "ASAP (est. 9-14 minutes)", "Today at 9:15 AM" or "March 12th, 2026 at 9:15 AM" */
export function dayAndTimeLabel(basket: Basket): string {
  if (basket.inASAPMode()) {
    const asap = translate('Common.Labels.asap');
    return openingLabel(basket) ?? `${asap} (est. ${estimate(basket)} minutes)`;
  }
  const time = basket.timewanted ?? basket.getEarliestReadyTime();
  return startOfSentence(timeInWords(time, basket, `${monthAndDay(time)}, YYYY`));
}

function openingLabel(basket: Basket): string | undefined {
  const opening = basket.getOpening();
  if (!opening) return undefined;
  return translate('Order.opens_at', { time: timeInWords(opening, basket, '[on] dddd') });
}

/** "Today, March 10th" */
export function dateLabel(day: Dayjs, now: Dayjs): string {
  return `${startOfSentence(dayInWords(day, now, 'dddd'))}, ${day.format(monthAndDay(day))}`;
}

/** "Today at 9:15 AM" or "03/08 at 9:15 AM" */
export function readyAtLabel(order: Order): string {
  const { readytime: ready } = order;
  return ready ? startOfSentence(timeInWords(ready, order, 'MM/DD')) : '';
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

function waitTime(record: Basket | Order, pickupHead: string): [head: string, time: string] {
  const comesForIt = record.isPickup();
  if (record.inASAPMode() && libraryEnvironment.showTimeReadyRange) {
    return [comesForIt || record.isDispatch() ? 'ASAP' : '', minutesLabel(record)];
  }
  const ready = record.inASAPMode() || record.inLaterMode() ? readyMoment(record) : null;
  if (!ready) return ['', ''];
  const deliveryHead = record.isDispatch() ? translate(`${labels}.Delivery_Time`) : '';
  const time = timeInWords(nextQuarter(ready), record, 'dddd, MMMM D');
  return [comesForIt ? pickupHead : deliveryHead, time];
}

/** "tomorrow at 9:15 AM"; days after that in the given format. */
function timeInWords(time: Dayjs, record: Basket | Order, dayFormat: string): string {
  const day = dayInWords(time, record.getCurrentTime(), dayFormat);
  return `${day} at ${time.format('h:mm A')}`;
}

function readyMoment(record: Basket | Order): Dayjs | null | undefined {
  return isOrder(record) ? record.readytime : (record.timewanted ?? record.earliestreadytime);
}

/** Kitchens promise quarters of an hour. */
function nextQuarter(time: Dayjs): Dayjs {
  return time.add((15 - (time.minute() % 15)) % 15, 'minute');
}

function minutesUntilReady(record: Basket | Order): { lower: number; upper: number } {
  const { orderWindow, emptyBasketLeadTime, offsetOrderTime, orderTimeOffsetMinutes } =
    libraryEnvironment;
  if (!isOrder(record)) {
    const { lower, upper } = record.isEmpty() ? emptyBasketLeadTime : orderWindow;
    const lead = record.leadtimeestimateminutes;
    return { lower: lead + lower, upper: lead + upper };
  }
  const lead = record.readytime?.diff(record.timeplaced, 'minute') ?? 0;
  const lower = lead + orderWindow.lower;
  const late = offsetOrderTime ? Math.max(0, orderTimeOffsetMinutes - lower) : 0;
  return { lower: lower + late, upper: lead + orderWindow.upper + late };
}

/** Baskets use this file, so it cannot ask for their class. */
function isOrder(record: Basket | Order): record is Order {
  return 'timeplaced' in record;
}

function monthAndDay(day: Dayjs): string {
  return `MMMM [${ordinal(day.date())}]`;
}

function startOfSentence(text: string): string {
  return text.charAt(0).toUpperCase() + text.slice(1);
}
