import type { GroupOrder } from '../group-orders/group-order.ts';
import type { LocalTime } from '../platform/local-time.ts';
import type { HandoffMode } from '../restaurants/restaurant.ts';
import type { Address, TimeMode } from './basket.ts';

/** A line by its brand-wide numbers, so that it can move to another restaurant. */
export interface LineWish {
  chainproductid: number;
  quantity: number;
  recipient: string;
  specialinstructions: string | null;
  choices: { chainoptionid: number; quantity: number }[];
}

export type StoredLine = LineWish & { id: number };

/** What is remembered of a basket; prices and times are worked out when it is read. */
export interface StoredBasket {
  id: string;
  restaurantId: number;
  ownerId: string | undefined;
  /** Friends fill this basket together. */
  groupOrder: GroupOrder | undefined;
  mode: HandoffMode;
  timeMode: TimeMode;
  /** Set in the time mode "advance" only. */
  wantedTime: LocalTime | undefined;
  lines: StoredLine[];
  /** No line takes the number of one that was removed. */
  lastLineId: number;
  coupon: { couponcode: string; description: string } | undefined;
  rewardIds: number[];
  tip: number;
  address: Address | undefined;
  /** By the field's id. */
  fieldValues: Map<number, string>;
  changedAt: number;
  /** The order that the basket has become. */
  orderId: string | undefined;
}

/** What an earlier order or a favourite asks for. */
export interface BasketSource {
  restaurantId: number;
  lines: LineWish[];
  /** Leave out what cannot be had, instead of refusing. */
  ignoreUnavailable: boolean;
  /** Kept where they are still possible. */
  mode?: HandoffMode;
  wantedTime?: LocalTime;
  address?: Address;
  fieldValues?: [id: number, value: string][];
}
