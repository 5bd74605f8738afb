/** How a guest gets the food. */
export const handoffModes = ['pickup', 'curbside', 'drivethru', 'dispatch', 'delivery'] as const;
/**
 * Derived from the array, so a mode added to `handoffModes` extends both the run-time list and
 * this union. Without `as const` the union would widen to `string`.
 */
export type HandoffMode = (typeof handoffModes)[number];

export interface Metadata {
  key: string;
  value: string;
}

export interface Image {
  groupname: string;
  filename: string;
}

interface CustomField {
  id: number;
  label: string;
  required: boolean;
  validationregex: string | null;
  qualificationcriteria: string | null;
}

export interface CalendarRange {
  start: string;
  end: string;
  weekday: string;
}

export interface Calendar {
  type: string;
  label: string;
  ranges: CalendarRange[];
}

/** A restaurant as the app reads it. */
export interface Restaurant {
  id: number;
  extref: string;
  slug: string;
  name: string;
  storename: string;
  streetaddress: string;
  streetaddress2: string | null;
  building: string | null;
  crossstreet: string;
  city: string;
  state: string;
  zip: string;
  country: string;
  latitude: number;
  longitude: number;
  telephone: string;
  /**
   * Hours, worked out on each read because daylight saving moves it: restaurant 7001 has -5 in
   * March and -6 in December.
   */
  utcoffset: number;
  distance: number | null;
  hideFromSearch: boolean;
  is_coming_soon: boolean;
  isavailable: boolean;
  availabilitymessage: string;
  supportsonlineordering: boolean;
  /**
   * By default this and the other handoff flags are derived from `house.handoff` when the table is
   * loaded. `isOpen` reads `house.handoff` itself, so a later change to a flag alone doesn't
   * affect it.
   */
  canpickup: boolean;
  supportscurbside: boolean;
  supportsdrivethru: boolean;
  supportsdinein: boolean;
  candeliver: boolean;
  supportsdispatch: boolean;
  minimumdeliveryorder: number;
  deliveryfee: number;
  supportedtimemodes: string[];
  advanceonly: boolean;
  advanceorderdays: number;
  acceptsordersbeforeopening: boolean;
  acceptsordersuntilclosing: boolean;
  supportsmanualfire: boolean;
  allowhandoffchoiceatmanualfire: boolean;
  supportsbaskettransfers: boolean;
  supportsgrouporders: boolean;
  supportssplitpayments: boolean;
  supportstip: boolean;
  supportscoupons: boolean;
  supportsloyalty: boolean;
  supportsguestordering: boolean;
  supportsspecialinstructions: boolean;
  specialinstructionsmaxlength: number;
  supportsproductrecipientnames: boolean;
  productrecipientnamelabel: string | null;
  requiresphonenumber: boolean;
  supportedcardtypes: string;
  maximumpayinstoreorder: number;
  customfields: CustomField[];
  metadata: Metadata[];
  calendars: { calendar: Calendar[] };
  cuvel: {
    calendars_source: string;
    /**
     * The stored value may hold `{origin}`, which `show` replaces with the caller's origin.
     */
    redirect: string | null;
    menuVersion: string | null;
    primary_pci_provider: string | null;
    oloEngageMerchantId: string | null;
    /**
     * By default party sizes run from 1 to 12, or the list is empty without `waitForTwo`. A party
     * of 5 waits 20 minutes longer than a party of 2, since floor(4 / 2) * 10 = 20.
     */
    waitTimes: { partySize: number; minWait: number; maxWait: number }[];
    desktopImage: string | null;
    desktopImageAlt: string | null;
    mobileImage: string | null;
    mobileImageAlt: string | null;
  };
}
