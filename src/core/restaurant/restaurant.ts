import type { HandoffMode } from '../basket/handoff-mode';
import { libraryEnvironment } from '../config/environment';
import { Menu } from '../menu/menu';
import { BaseModel, DataOf, unset } from '../record/base-model';
import type { Dayjs } from '../time/dayjs';
import { offsetOf, restaurantNow } from '../time/restaurant-time';
import { weekdays } from '../time/weekdays';
import { Calendar, CalendarType } from './calendar';
import { RestaurantCustomField } from './restaurant-custom-field';

/** The platform's additions to a restaurant. */
interface RestaurantExtension {
  /** Hours of another source than "olo" are not shown. */
  calendars_source?: string;
  /** An address to open instead of ordering. */
  redirect?: string | null;
  menuVersion?: string;
  /** The card-entry product of this restaurant. */
  primary_pci_provider?: string | null;
  /** Its number on the wait list; without one it has none. */
  oloEngageMerchantId?: string | null;
  /** In minutes. */
  waitTimes?: { partySize: number; minWait?: number | null; maxWait?: number | null }[];
  desktopImage?: string | null;
  desktopImageAlt?: string | null;
  mobileImage?: string | null;
  mobileImageAlt?: string | null;
}

export interface DayHours {
  day: string;
  hours: string;
}

interface HoursToday {
  start?: Dayjs;
  end?: Dayjs;
  hasHoursToday: boolean;
  openNow: boolean;
}

/** Calendars as the server sends them, or the list of a record. */
export type RestaurantData = Omit<DataOf<Restaurant>, 'calendars'> & {
  calendars?: DataOf<Calendar>[] | { calendar: DataOf<Calendar>[] } | null;
};

/** One location of the brand. */
export class Restaurant extends BaseModel {
  id: number = unset;
  advanceonly: boolean = unset;
  advanceorderdays: number | null = null;
  acceptsordersbeforeopening: boolean = unset;
  acceptsordersuntilclosing: boolean = unset;
  /** The handoff mode may still be chosen when a held order is released. */
  allowhandoffchoiceatmanualfire: boolean = unset;
  availabilitymessage: string | null = null;
  brand: string | null = null;
  calendars: Calendar[] | null = null;
  candeliver: boolean = unset;
  canpickup: boolean = unset;
  building: string | null = null;
  city = '';
  country: string = unset;
  crossstreet: string | null = null;
  state = '';
  streetaddress = '';
  /** The floor, say. */
  streetaddress2: string | null = null;
  zip = '';
  customerfacingmessage: string | null = null;
  deliveryfee: number | null = null;
  minimumdeliveryorder: number | null = null;
  deliveryarea: string | null = null;
  /** From the searched point, in miles. */
  distance: number | null = null;
  /** The store's number outside the platform. */
  extref: string = unset;
  hasolopass: boolean | null = null;
  hideFromSearch = false;
  isavailable: boolean = unset;
  is_coming_soon: boolean = unset;
  latitude: number = unset;
  longitude: number = unset;
  /** 0: no limit. */
  maximumpayinstoreorder: number | null = null;
  metadata: { key: string; value: string }[] | null = null;
  mobileurl: string | null = null;
  url: string | null = null;
  name = '';
  storename: string = unset;
  slug: string = unset;
  productrecipientnamelabel: string | null = null;
  requiresphonenumber: boolean = unset;
  specialinstructionsmaxlength: number | null = null;
  supportedcardtypes: string | null = null;
  supportsbaskettransfers: boolean = unset;
  supportscoupons: boolean = unset;
  supportscurbside: boolean = unset;
  supportsdispatch: boolean = unset;
  supportsdinein: boolean = unset;
  supportsdrivethru: boolean = unset;
  supportsfeedback: boolean | null = null;
  supportsgrouporders: boolean = unset;
  supportsguestordering: boolean = unset;
  supportsloyalty: boolean = unset;
  supportsmanualfire: boolean = unset;
  supportsnationalmenu: boolean | null = null;
  supportsonlineordering: boolean = unset;
  supportsproductrecipientnames: boolean = unset;
  supportsspecialinstructions: boolean = unset;
  supportssplitpayments: boolean = unset;
  supportstip: boolean = unset;
  telephone = '';
  /** In hours. */
  utcoffset: number = unset;
  created_at: string | null = null;
  updated_at: string | null = null;
  header_image_url: string | null = null;
  'dispatch-distance': number | null = null;
  supportedtimemodes: string[] = [];
  customfields: RestaurantCustomField[] = [];
  directionsURL: string = unset;
  externalFavorite = false;
  menu: Menu | null = null;
  cuvel: RestaurantExtension | null = null;

  constructor(data?: RestaurantData) {
    super();
    this.initialize(data, { customfields: RestaurantCustomField });
    if (data) this.complete(data);
  }

  get hoursLabelToday(): string | null {
    return this.calendars && this.hoursOn(this.getHoursForToday().start);
  }

  get carryoutHoursLabel(): DayHours[] | null {
    return this.calendars && this.generateLabels('business');
  }

  get dispatchHoursLabel(): DayHours[] | null {
    return this.calendars && this.generateLabels(this.candeliver ? 'delivery' : 'dispatch');
  }

  /** Those that are known may be weeks old, and the clocks have been changed since. */
  takeHoursOf({ calendars, utcoffset }: Restaurant): void {
    Object.assign(this, { calendars, utcoffset });
  }

  setDistance(distance: number): void {
    this.distance = distance;
  }

  /** The hours of today and the next six days, from Sunday to Saturday. */
  generateLabels(type: CalendarType): DayHours[] {
    const ranges = this.getHours(type)?.ranges ?? [];
    const today = restaurantNow(this.utcoffset).startOf('day');
    return weekdays.map((day, index) => {
      const date = today.add((index - today.day() + 7) % 7, 'day');
      const isKnown = ranges.some(({ start }) => !start.isBefore(date));
      // Beyond the end of the calendar it will be as it was.
      const before = ranges.find(({ start }) => start.day() === index)?.start;
      return { day, hours: this.hoursOn(isKnown ? date : before, type) };
    });
  }

  canOrder(): boolean {
    return !!this.supportsonlineordering && !this.availabilitymessage;
  }

  hasWaitlist(): boolean {
    return !!this.cuvel?.oloEngageMerchantId;
  }

  canDeliver(): boolean {
    return !!(this.supportsdispatch || this.candeliver);
  }

  getDeliveryMode(): HandoffMode {
    if (this.candeliver) return 'delivery';
    return this.supportsdispatch ? 'dispatch' : 'pickup';
  }

  /** The range that runs now, be it yesterday's or today's second; else the first that starts today. */
  getHoursForToday(type: CalendarType = 'business'): HoursToday {
    const now = restaurantNow(this.utcoffset);
    const ranges = this.getHours(type)?.ranges ?? [];
    const running = ranges.find(({ start, end }) => start.isBefore(now) && now.isBefore(end));
    const range = running ?? ranges.find(({ start }) => start.isSame(now, 'day'));
    return { start: range?.start, end: range?.end, hasHoursToday: !!range, openNow: !!running };
  }

  /** Undefined where nobody has told its hours. */
  isOpenForBusiness(): boolean | undefined {
    return this.getBusinessHours() ? this.getHoursForToday().openNow : undefined;
  }

  getBusinessHours(): Calendar | null {
    return this.getHours('business');
  }

  /** The hours in which it serves guests in one way; its general ones where it has no others. */
  getServingHours(type: CalendarType): Calendar | null {
    return this.getHours(type) ?? this.getBusinessHours();
  }

  getHours(type: CalendarType): Calendar | null {
    return this.calendars?.find((calendar) => calendar.type === type) ?? null;
  }

  /** "7:00 AM to 2:30 PM" */
  getLabel(range?: { start?: Dayjs; end?: Dayjs } | null): string {
    const source = this.cuvel?.calendars_source;
    if (source && source !== 'olo') return '';
    if (!range?.start || !range.end) return 'Closed';

    const [start, end] = [range.start, range.end].map((time) => time.utcOffset(this.utcoffset));
    const [startsAtMidnight, endsAtMidnight] = [start!, end!].map(
      (time) => time.format('HH:mm') === '00:00',
    );
    if (startsAtMidnight && endsAtMidnight) return '24 hours';
    return `${start!.format('h:mm A')} to ${endsAtMidnight ? 'midnight' : end!.format('h:mm A')}`;
  }

  getSupportedHandoffModes(withDelivery: boolean): (HandoffMode | 'dinein')[] {
    const supported: [HandoffMode | 'dinein', boolean][] = [
      ['pickup', this.canpickup],
      ['curbside', this.supportscurbside],
      ['drivethru', this.supportsdrivethru],
      ['dinein', this.supportsdinein],
      ['delivery', withDelivery && this.canDeliver()],
    ];
    return supported.filter(([, isSupported]) => isSupported).map(([mode]) => mode);
  }

  /** All that open on one day: "7:00 AM to 11:00 AM, 5:00 PM to 9:00 PM" */
  private hoursOn(day: Dayjs | undefined, type: CalendarType = 'business'): string {
    const ranges = this.getHours(type)?.ranges ?? [];
    const ofDay = ranges.filter(({ start }) => day && start.isSame(day, 'day'));
    const labels = new Set(ofDay.map((range) => this.getLabel(range)));
    return [...labels].join(', ') || this.getLabel();
  }

  private complete({ calendars, menu }: RestaurantData): void {
    this.utcoffset = offsetOf(this);
    this.calendars = buildCalendars(calendars, this.utcoffset);
    this.directionsURL = directionsTo(this);
    if (!this.isavailable) this.supportsonlineordering = false;
    if (this.availabilitymessage) {
      const messages = libraryEnvironment.availabilityMessages;
      this.availabilitymessage = messages[this.availabilitymessage] ?? this.availabilitymessage;
    }
    if (menu && !(menu instanceof Menu)) this.menu = new Menu({ ...menu, restaurant: this });
  }
}

function buildCalendars(
  calendars: RestaurantData['calendars'],
  utcoffset: number,
): Calendar[] | null {
  const list = Array.isArray(calendars) ? calendars : calendars?.calendar;
  const build = (calendar: DataOf<Calendar>) =>
    calendar instanceof Calendar ? calendar : new Calendar({ ...calendar, utcoffset });
  return list?.map(build) ?? null;
}

function directionsTo({ latitude, longitude }: Restaurant): string {
  const destination = latitude && longitude ? `&destination=${latitude},${longitude}` : '';
  return encodeURI(`https://www.google.com/maps/dir/?api=1${destination}`);
}
