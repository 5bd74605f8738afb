/*
 * Holds the orders that exist when the platform starts. `Orders` builds a basket from each row,
 * places it and stores the result under the row's id, so these orders appear beside ones placed
 * later. Apart from cancellation, a row has no status: that follows from its times and the clock.
 */
import type { Address } from '../baskets/basket.ts';
import type { LineRequest } from '../baskets/stored-basket.ts';
import { seedLine } from '../baskets/seed-line.ts';
import type { HandoffMode } from '../restaurants/restaurant.ts';

/** An order in the seed data. Its times are relative to the start, such as '-3 d 09:20'. */
export interface OrderRow {
  id: string;
  owner: string;
  restaurantId: number;
  /** The app doesn't offer "dinein", but a tablet at the table does. */
  mode: HandoffMode | 'dinein';
  lines: LineRequest[];
  /**
   * Resolved against the restaurant's local time at the start: `-4 min` counts back from now, and
   * `-3 d 09:20` is a time of day three days earlier.
   */
  placed: string;
  ready: string;
  /** The guest chose the time. Otherwise, the order is ASAP. */
  ahead?: true;
  /**
   * Copied to the stored order as a flag, so no refund takes place.
   */
  canceled?: true;
  address?: Address;
  /** Id and value of each custom field. */
  fields?: [number, string][];
}

/**
 * Must be the id of an existing user, otherwise the order ends up without an owner.
 */
const dana = 'us-0001';
const sam = 'us-0002';

const tailorStreet: Address = {
  id: 0,
  building: 'Apt 5',
  streetaddress: '12 Tailor St',
  city: 'Quillhaven',
  state: 'IL',
  zipcode: '60991',
  phonenumber: '2175550143',
  specialinstructions: 'Ring twice',
  latitude: 40.396,
  longitude: -87.605,
};

/**
 * Some of these lines occur in several rows, so a change here can alter more than one order.
 */
const omelet = seedLine(1202, { options: [50304] });
const eggs = seedLine(1201, { options: [50011, 50101] });
const coldBrew = seedLine(1812);
const coffee = seedLine(1821);

/**
 * Each user's rows go from newest to oldest. `Orders` reads the table backwards, so the order
 * numbers of a user rise with the date, and a new row belongs where its `placed` time fits. The
 * first two rows give an order in preparation and one that waits, because `ahead` moves the start
 * from the time of placing to shortly before `ready`.
 */
export const orderTable: OrderRow[] = [
  {
    id: 'or-dana-in-progress',
    owner: dana,
    restaurantId: 7001,
    mode: 'pickup',
    lines: [omelet, coldBrew],
    placed: '-4 min',
    ready: '+40 min',
  },
  {
    id: 'or-dana-scheduled',
    owner: dana,
    restaurantId: 7001,
    mode: 'curbside',
    lines: [seedLine(1101, { quantity: 2 }), seedLine(1811, { quantity: 2 })],
    placed: '-50 min',
    ready: '+1 d 09:45',
    ahead: true,
    fields: [
      [1, 'Kestrel'],
      [2, 'Green'],
    ],
  },
  {
    id: 'or-dana-delivered',
    owner: dana,
    restaurantId: 7001,
    mode: 'dispatch',
    lines: [eggs, seedLine(1402, { options: [50921] }), seedLine(1701)],
    placed: '-3 d 09:20',
    ready: '-3 d 09:57',
    address: tailorStreet,
  },
  {
    id: 'or-dana-parfait',
    owner: dana,
    restaurantId: 7001,
    mode: 'dinein',
    lines: [coffee, seedLine(1405, { quantity: 2 })],
    placed: '-8 d 08:10',
    ready: '-8 d 08:22',
  },
  {
    id: 'or-dana-utensils',
    owner: dana,
    restaurantId: 7001,
    mode: 'pickup',
    lines: [seedLine(2401), seedLine(1501, { options: [50101] }), coffee],
    placed: '-15 d 11:40',
    ready: '-15 d 11:52',
  },
  {
    id: 'or-dana-canceled',
    owner: dana,
    restaurantId: 7001,
    mode: 'pickup',
    lines: [seedLine(1602, { quantity: 2 })],
    placed: '-21 d 08:00',
    ready: '-21 d 10:30',
    ahead: true,
    canceled: true,
  },
  {
    id: 'or-dana-foundry-row',
    owner: dana,
    restaurantId: 7002,
    mode: 'pickup',
    // The last product has soy milk, which is disabled. So it can't be reordered.
    lines: [omelet, seedLine(1703), seedLine(1822, { options: [50904] })],
    placed: '-30 d 09:05',
    ready: '-30 d 09:17',
  },
  {
    id: 'or-dana-long-ago',
    owner: dana,
    restaurantId: 7001,
    mode: 'pickup',
    lines: [seedLine(1106)],
    placed: '-120 d 10:00',
    ready: '-120 d 10:12',
  },
  {
    id: 'or-sam-recent',
    owner: sam,
    restaurantId: 7001,
    mode: 'pickup',
    lines: [eggs, coffee],
    placed: '-10 d 07:30',
    ready: '-10 d 07:42',
  },
  {
    id: 'or-sam-long-ago',
    owner: sam,
    restaurantId: 7003,
    mode: 'curbside',
    lines: [seedLine(1602)],
    placed: '-100 d 12:00',
    ready: '-100 d 12:12',
  },
];
