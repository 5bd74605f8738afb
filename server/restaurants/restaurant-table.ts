/*
 * Holds the restaurants as plain data, with the types and defaults that their rows build on. A row
 * must give its identity, address, position and handoff modes, and may leave out the rest.
 * `defaultHouse` has a value for each house rule except `waitForTwo`, whose absence has a meaning
 * of its own. The rows are evaluated when the module loads, so the helpers and `defaultHouse` must
 * stay above the table.
 */
import type { Zone } from '../platform/zone.ts';
import type { HandoffMode, Restaurant } from './restaurant.ts';

/** Opening hours by weekday, such as "07:00-14:30". An end before the start is on the next day. */
type WeeklyHours = Partial<Record<Weekday, string>>;
export type Weekday = 'Sun' | 'Mon' | 'Tue' | 'Wed' | 'Thu' | 'Fri' | 'Sat';

/** The restaurant's own settings. The app only sees what the server derives from them. */
export interface HouseRules {
  /**
   * `utcOffset` relies on both zones being behind UTC. A zone ahead of UTC would need a change
   * there as well.
   */
  zone: Zone;
  /**
   * The type lets a weekday be absent, so code that reads a day must expect undefined.
   * `checkRestaurants` accepts missing days, but rejects a day that isn't written with two digits
   * in each place.
   */
  hours: WeeklyHours;
  /** Always closed today, whatever the date. */
  closedToday: boolean;
  /** In order of preference. New baskets start with the first. */
  handoff: HandoffMode[];
  /** ZIP codes that the restaurant delivers to. */
  deliveryZips: string[];
  leadMinutes: number;
  /**
   * A fraction, not a percentage: 0.08 means 8 percent.
   */
  taxRate: number;
  /** Calculates the tax only when a basket is validated. */
  taxesLate: boolean;
  fees: { description: string; amount: number; note: string }[];
  /** Larger orders need a chosen time. */
  maximumItemsAsap: number;
  /** Payment methods besides credit cards and gift cards. */
  payment: {
    /**
     * `Partial<HouseRules>` makes only the top level optional, so a row that sets `payment` must
     * give all four flags. The rows therefore spread `defaultHouse.payment` first and then change
     * single flags. With the order reversed, the defaults would overwrite the change.
     */
    payInStore: boolean;
    wallets: boolean;
    supportsOloPay: boolean;
    fullBillingAddress: boolean;
  };
  /** Minutes that a party of two waits for a table. Absent if unknown. */
  waitForTwo?: [minimum: number, maximum: number];
  /**
   * Plain strings, so the compiler doesn't notice a misspelled section. `allSections` has the
   * names in use.
   */
  waitlistSections: string[];
  /** Baskets and orders leave out what the menu or the restaurant says, too. */
  sendsLess: boolean;
}

/**
 * What a row must and may contain. The picked fields stay required although the second part makes
 * them optional, because a property of an intersection is optional only if it is so in every part.
 */
type Row = Pick<
  Restaurant,
  | 'id'
  | 'extref'
  | 'slug'
  | 'name'
  | 'streetaddress'
  | 'city'
  | 'state'
  | 'zip'
  | 'latitude'
  | 'longitude'
  | 'telephone'
> &
  Partial<Omit<Restaurant, 'cuvel'>> & {
    /**
     * Leaving `cuvel` out above and adding it here makes its fields optional one by one.
     * `Partial<Restaurant>` alone would allow a row to omit `cuvel`, but not to give only
     * `oloEngageMerchantId`, as Orchard Gate does.
     */
    cuvel?: Partial<Restaurant['cuvel']>;
    /**
     * `handoff` stays required, so each row has to decide it. A restaurant that takes no orders,
     * such as Riverside Depot, says so with an empty list.
     */
    house: Partial<HouseRules> & Pick<HouseRules, 'handoff'>;
  };

/**
 * Returns a new object on each call, so a row can spread it and override single days after it.
 * Statehouse Road starts with "17:00-01:00" on all seven days, eight hours that end on the next
 * day, and then replaces Saturday and Sunday.
 */
const everyDay = (hours: string): WeeklyHours => ({
  Sun: hours,
  Mon: hours,
  Tue: hours,
  Wed: hours,
  Thu: hours,
  Fri: hours,
  Sat: hours,
});

/**
 * Several rows refer to this one array, so code that changed it in place would change it for all
 * of them.
 */
const allSections = [
  'Wheelchair Accessible',
  'High Chair',
  'Patio',
  'Booth',
  'Indoor 1',
  'Indoor 2',
];

/** Defaults for all restaurants. */
export const defaultHouse: HouseRules = {
  zone: 'America/Chicago',
  hours: everyDay('07:00-14:30'),
  closedToday: false,
  handoff: [],
  deliveryZips: [],
  leadMinutes: 12,
  taxRate: 0.08,
  taxesLate: false,
  fees: [{ description: 'Packaging', amount: 0.5, note: 'Covers compostable boxes.' }],
  maximumItemsAsap: Infinity,
  payment: { payInStore: true, wallets: false, supportsOloPay: false, fullBillingAddress: false },
  waitlistSections: [],
  sendsLess: false,
};

/**
 * A field that the guest must fill in for curbside pickup. The ids need to differ only within a
 * restaurant: Market Street uses 1 to 3, and Old Mill uses 1 for a field of another kind.
 */
const curbsideField = (id: number, label: string) => ({
  id,
  label,
  required: true,
  validationregex: null,
  qualificationcriteria: 'curbsidepickupordersonly',
});

/**
 * Ids, extrefs and slugs must each be unique, and a row with "dispatch" or "delivery" needs at
 * least one ZIP code, or `checkRestaurants` throws. The ZIP codes also tie in with the address
 * search: of its codes, 60993 is in the list of Statehouse Road only, and 60995 is in no list, so
 * changing them changes which addresses can get a delivery.
 */
export const restaurantTable: Row[] = [
  {
    id: 7001,
    extref: '101',
    slug: 'market-street',
    name: 'Market Street',
    streetaddress: '40 Market St',
    streetaddress2: 'Ground Floor',
    crossstreet: 'Tailor St',
    city: 'Quillhaven',
    state: 'IL',
    zip: '60991',
    latitude: 40.4,
    longitude: -87.6,
    telephone: '2175550101',
    customfields: [
      curbsideField(1, 'Vehicle Make'),
      curbsideField(2, 'Vehicle Color'),
      curbsideField(3, 'Other details'),
    ],
    cuvel: { menuVersion: null, oloEngageMerchantId: 'm-1001' },
    house: {
      handoff: ['pickup', 'curbside', 'dispatch'],
      deliveryZips: ['60991', '60992'],
      payment: { ...defaultHouse.payment, wallets: true },
      waitForTwo: [5, 15],
      waitlistSections: allSections,
      sendsLess: true,
    },
  },
  {
    id: 7002,
    extref: '102',
    slug: 'foundry-row',
    name: 'Foundry Row',
    streetaddress: '9 Foundry Row',
    city: 'Quillhaven',
    state: 'IL',
    zip: '60991',
    latitude: 40.412,
    longitude: -87.588,
    telephone: '2175550102',
    minimumdeliveryorder: 15,
    deliveryfee: 4.99,
    supportssplitpayments: false,
    supportsspecialinstructions: false,
    productrecipientnamelabel: 'Name on the wrapper',
    cuvel: { menuVersion: 'harvest-tampa', oloEngageMerchantId: 'm-1002' },
    house: {
      handoff: ['pickup', 'delivery'],
      deliveryZips: ['60991'],
      maximumItemsAsap: 8,
      payment: { ...defaultHouse.payment, payInStore: false },
      waitForTwo: [20, 45],
      waitlistSections: ['High Chair'],
    },
  },
  {
    id: 7003,
    extref: '103',
    slug: 'orchard-gate',
    name: 'Orchard Gate',
    streetaddress: '77 Orchard Gate Rd',
    city: 'Quillhaven',
    state: 'IL',
    zip: '60992',
    latitude: 40.371,
    longitude: -87.631,
    telephone: '2175550103',
    supportsgrouporders: false,
    supportstip: false,
    acceptsordersbeforeopening: false,
    acceptsordersuntilclosing: false,
    cuvel: { oloEngageMerchantId: 'm-1003' },
    house: {
      handoff: ['curbside', 'drivethru'],
      hours: everyDay('10:30-20:00'),
      waitForTwo: [15, 30],
    },
  },
  {
    id: 7004,
    extref: '104',
    slug: 'lantern-hill',
    name: 'Lantern Hill',
    streetaddress: '5 Lantern Hill',
    city: 'Quillhaven',
    state: 'IL',
    zip: '60992',
    latitude: 40.436,
    longitude: -87.64,
    telephone: '2175550104',
    cuvel: { oloEngageMerchantId: 'm-1004' },
    house: {
      handoff: ['pickup', 'dispatch'],
      deliveryZips: ['60992'],
      hours: everyDay('08:00-14:00'),
      closedToday: true,
      waitlistSections: allSections,
    },
  },
  {
    id: 7005,
    extref: '105',
    slug: 'riverside-depot',
    name: 'Riverside Depot',
    streetaddress: '1 Depot Ln',
    city: 'Quillhaven',
    state: 'IL',
    zip: '60993',
    latitude: 40.385,
    longitude: -87.56,
    telephone: '2175550105',
    isavailable: false,
    supportsonlineordering: false,
    availabilitymessage:
      'Online ordering is unavailable at this time. Please use the location finder to try another location nearby.',
    cuvel: { oloEngageMerchantId: 'm-1005' },
    house: { handoff: [], waitForTwo: [5, 10], waitlistSections: allSections },
  },
  {
    id: 7006,
    extref: '106',
    slug: 'statehouse-road',
    name: 'Statehouse Road',
    streetaddress: '310 Statehouse Rd',
    city: 'East Quillhaven',
    state: 'IN',
    zip: '47991',
    latitude: 40.402,
    longitude: -87.48,
    telephone: '7655550106',
    maximumpayinstoreorder: 25,
    cuvel: { menuVersion: 'nrocoremenu', primary_pci_provider: 'OLO_PAY' },
    house: {
      zone: 'America/New_York',
      handoff: ['pickup', 'dispatch'],
      deliveryZips: ['60991', '60992', '60993', '47991'],
      hours: { ...everyDay('17:00-01:00'), Sat: '00:00-00:00', Sun: '08:00-22:00' },
      payment: { ...defaultHouse.payment, supportsOloPay: true },
      taxesLate: true,
    },
  },
  {
    id: 7007,
    extref: '107',
    slug: 'airport-concourse',
    name: 'Airport Concourse',
    streetaddress: 'Gate B, Quillhaven Airport',
    city: 'Quillhaven',
    state: 'IL',
    zip: '60994',
    latitude: 40.47,
    longitude: -87.7,
    telephone: '2175550107',
    cuvel: { calendars_source: 'manual', redirect: '{origin}/outside/elsewhere' },
    house: { handoff: ['pickup'] },
  },
  {
    id: 7008,
    extref: '108',
    slug: 'old-mill',
    name: 'Old Mill',
    streetaddress: '2 Mill Race',
    city: 'Harrowby',
    state: 'IL',
    zip: '60995',
    latitude: 40.3,
    longitude: -87.75,
    telephone: '2175550108',
    supportsbaskettransfers: false,
    supportsmanualfire: true,
    supportedtimemodes: ['asap', 'advance', 'manualfire'],
    customfields: [
      {
        id: 1,
        label: 'timewanted',
        required: false,
        validationregex: null,
        qualificationcriteria: null,
      },
    ],
    cuvel: { menuVersion: 'nropbbmenu', primary_pci_provider: 'PCI_PROXY' },
    house: {
      handoff: ['pickup', 'curbside'],
      payment: { ...defaultHouse.payment, fullBillingAddress: true },
    },
  },
  {
    id: 7099,
    extref: '999',
    slug: 'test-kitchen',
    name: 'Test Kitchen',
    streetaddress: '42 Market St',
    city: 'Quillhaven',
    state: 'IL',
    zip: '60991',
    latitude: 40.4001,
    longitude: -87.6001,
    telephone: '2175550199',
    hideFromSearch: true,
    house: { handoff: ['pickup'] },
  },
];
