import type { Clock } from '../platform/clock.ts';
import {
  DAY,
  HOUR,
  MINUTE,
  formatTime,
  startOfDay,
  type LocalTime,
} from '../platform/local-time.ts';
import { PlatformError } from '../platform/platform-error.ts';
import { utcOffset } from '../platform/zone.ts';
import { checkRestaurants } from './check-restaurants.ts';
import type { Calendar, HandoffMode, Restaurant } from './restaurant.ts';
import {
  restaurantTable,
  defaultHouse,
  type HouseRules,
  type Weekday,
} from './restaurant-table.ts';

/**
 * A restaurant as the server stores it. Values that depend on the time are calculated on each read.
 */
export type StoredRestaurant = Omit<Restaurant, 'utcoffset' | 'distance' | 'calendars'> & {
  house: HouseRules;
};

/** The first and last day for which a caller requests opening hours. */
export interface CalendarPeriod {
  from: LocalTime;
  to: LocalTime;
}

interface OpenRange {
  start: LocalTime;
  end: LocalTime;
}

checkRestaurants(restaurantTable);

const weekdays: Weekday[] = ['Sun', 'Mon', 'Tue', 'Wed', 'Thu', 'Fri', 'Sat'];

export class Restaurants {
  readonly all: StoredRestaurant[] = restaurantTable.map(withDefaults);

  constructor(private readonly platform: { clock: Clock }) {}

  /** Finds a restaurant by id, `extref` or slug. Throws 404 if there is none. */
  find(key: number | string): StoredRestaurant {
    const text = `${key}`;
    const found =
      this.all.find(({ id }) => `${id}` === text) ??
      this.all.find(({ extref }) => extref === text) ??
      this.all.find(({ slug }) => slug === text);
    if (!found) throw this.unknown();
    return found;
  }

  unknown(): PlatformError {
    return new PlatformError(404, 'We could not find this restaurant.');
  }

  checkTakesOrders(restaurant: StoredRestaurant): void {
    const { isavailable, supportsonlineordering, availabilitymessage } = restaurant;
    if (isavailable && supportsonlineordering) return;
    throw new PlatformError(400, availabilitymessage || 'This restaurant takes no online orders.');
  }

  /** Returns the current time on the restaurant's clock. */
  now(restaurant: StoredRestaurant): LocalTime {
    return this.platform.clock.now() + this.utcOffset(restaurant) * HOUR;
  }

  /**
   * Returns the restaurant's current UTC offset in hours. It's used for all its times, even for
   * those after a change to daylight saving time.
   */
  utcOffset({ house }: StoredRestaurant): number {
    return utcOffset(house.zone, this.platform.clock.now());
  }

  /** Returns whether the restaurant is open and offers this handoff. */
  isOpen(restaurant: StoredRestaurant, mode: HandoffMode, time: LocalTime): boolean {
    return restaurant.house.handoff.includes(mode) && this.isOpenAt(restaurant, time);
  }

  /** Returns whether the restaurant is open. The minutes of opening and closing count as open. */
  isOpenAt(restaurant: StoredRestaurant, time: LocalTime): boolean {
    const day = startOfDay(time);
    return [day - DAY, day]
      .flatMap((start) => this.openRanges(restaurant, start))
      .some(({ start, end }) => start <= time && time <= end);
  }

  /** Returns the next opening, or undefined if there is none within the days for advance orders. */
  nextOpening(restaurant: StoredRestaurant, after: LocalTime): LocalTime | undefined {
    for (let days = 0; days <= restaurant.advanceorderdays; days++) {
      const ranges = this.openRanges(restaurant, startOfDay(after) + days * DAY);
      const next = ranges.find(({ start }) => start > after);
      if (next) return next.start;
    }
    return undefined;
  }

  calendars(restaurant: StoredRestaurant, period = this.defaultPeriod(restaurant)): Calendar[] {
    const ranges: Calendar['ranges'] = [];
    for (let day = period.from; day <= period.to; day += DAY) {
      for (const { start, end } of this.openRanges(restaurant, day)) {
        ranges.push({ start: formatTime(start), end: formatTime(end), weekday: weekdayOf(day) });
      }
    }
    return calendarTypes(restaurant).map(([type, label]) => ({ type, label, ranges }));
  }

  /** Returns a restaurant as the app reads it. */
  show(restaurant: StoredRestaurant, { period, origin, distance = null }: ShowOptions): Restaurant {
    const { house: _house, ...fields } = restaurant;
    const redirect = fields.cuvel.redirect?.replace('{origin}', origin) ?? null;
    return {
      ...fields,
      cuvel: { ...fields.cuvel, redirect },
      distance,
      utcoffset: this.utcOffset(restaurant),
      calendars: { calendar: this.calendars(restaurant, period) },
    };
  }

  /** Sets fields for developers and tests, including those of `house` and `cuvel`. */
  change(key: string, fields: Record<string, unknown>): StoredRestaurant {
    const restaurant = this.find(key);
    const records: object[] = [restaurant, restaurant.house, restaurant.cuvel];
    const changes = Object.entries(fields).map(([field, value]) => {
      const record = records.find((one) => Object.hasOwn(one, field));
      if (!record || field === 'id') throw new PlatformError(400, `${field} cannot be set.`);
      return { record, field, value };
    });
    for (const { record, field, value } of changes) Object.assign(record, { [field]: value });
    return restaurant;
  }

  private defaultPeriod(restaurant: StoredRestaurant): CalendarPeriod {
    const today = startOfDay(this.now(restaurant));
    return { from: today - DAY, to: today + 7 * DAY };
  }

  private openRanges(restaurant: StoredRestaurant, day: LocalTime): OpenRange[] {
    const { hours, closedToday } = restaurant.house;
    const [opens, closes] = hours[weekdayOf(day)]?.split('-') ?? [];
    if (!opens || !closes) return [];
    if (closedToday && day === startOfDay(this.now(restaurant))) return [];
    const start = day + clockTime(opens);
    const end = day + clockTime(closes);
    return [{ start, end: end > start ? end : end + DAY }];
  }
}

interface ShowOptions {
  period?: CalendarPeriod;
  /** The origin that the caller used. */
  origin: string;
  distance?: number | null;
}

function withDefaults(row: (typeof restaurantTable)[number]): StoredRestaurant {
  const house = { ...defaultHouse, ...row.house };
  const can = (mode: HandoffMode) => house.handoff.includes(mode);
  return {
    storename: row.name,
    streetaddress2: null,
    building: null,
    crossstreet: '',
    country: 'US',
    hideFromSearch: false,
    is_coming_soon: false,
    isavailable: true,
    availabilitymessage: '',
    supportsonlineordering: true,
    canpickup: can('pickup'),
    supportscurbside: can('curbside'),
    supportsdrivethru: can('drivethru'),
    supportsdinein: true,
    candeliver: can('delivery'),
    supportsdispatch: can('dispatch'),
    minimumdeliveryorder: 0,
    deliveryfee: 3.99,
    supportedtimemodes: ['asap', 'advance'],
    advanceonly: false,
    advanceorderdays: 7,
    acceptsordersbeforeopening: true,
    acceptsordersuntilclosing: true,
    supportsmanualfire: false,
    allowhandoffchoiceatmanualfire: false,
    supportsbaskettransfers: true,
    supportsgrouporders: true,
    supportssplitpayments: true,
    supportstip: true,
    supportscoupons: true,
    supportsloyalty: false,
    supportsguestordering: true,
    supportsspecialinstructions: true,
    specialinstructionsmaxlength: 128,
    supportsproductrecipientnames: true,
    productrecipientnamelabel: null,
    requiresphonenumber: true,
    supportedcardtypes: 'Visa, Mastercard, Amex, Discover',
    maximumpayinstoreorder: 100,
    customfields: [],
    metadata: [],
    ...row,
    cuvel: {
      calendars_source: 'olo',
      redirect: null,
      menuVersion: 'core',
      primary_pci_provider: null,
      oloEngageMerchantId: null,
      waitTimes: waitTimes(house.waitForTwo),
      desktopImage: null,
      desktopImageAlt: null,
      mobileImage: null,
      mobileImageAlt: null,
      ...row.cuvel,
    },
    house,
  };
}

/** Calculates wait times by party size: ten minutes more for every two guests. */
function waitTimes(forTwo: HouseRules['waitForTwo']): Restaurant['cuvel']['waitTimes'] {
  if (!forTwo) return [];
  return Array.from({ length: 12 }, (_, index) => {
    const longer = Math.floor(index / 2) * 10;
    return { partySize: index + 1, minWait: forTwo[0] + longer, maxWait: forTwo[1] + longer };
  });
}

/**
 * Returns the types of calendars. A drive-thru restaurant has only business hours; dispatch counts
 * as delivery too.
 */
function calendarTypes({ house }: StoredRestaurant): [type: string, label: string][] {
  const can = (mode: HandoffMode) => house.handoff.includes(mode);
  const types: [string, string][] = [['business', 'Business']];
  if (can('drivethru')) return types;
  if (can('pickup')) types.push(['carryout', 'Carryout']);
  if (can('curbside')) types.push(['curbsidepickup', 'Curbside Pickup']);
  if (can('dispatch')) types.push(['dispatch', 'Dispatch']);
  if (can('dispatch') || can('delivery')) types.push(['delivery', 'Delivery']);
  return types;
}

function weekdayOf(day: LocalTime): Weekday {
  return weekdays[new Date(day).getUTCDay()] ?? 'Sun';
}

function clockTime(text: string): number {
  const [hours, minutes] = text.split(':').map(Number);
  return (hours ?? 0) * HOUR + (minutes ?? 0) * MINUTE;
}
