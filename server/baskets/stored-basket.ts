import type { GroupOrder } from '../group-orders/group-order.ts';
import type { LocalTime } from '../platform/local-time.ts';
import type { HandoffMode } from '../restaurants/restaurant.ts';
import type { Address, TimeMode } from './basket.ts';

/**
 * A line with brand-wide numbers instead of the restaurant's ids, so it can move to another
 * restaurant.
 */
export interface LineRequest {
  chainproductid: number;
  quantity: number;
  recipient: string;
  specialinstructions: string | null;
  choices: { chainoptionid: number; quantity: number }[];
}

export type StoredLine = LineRequest & { id: number };

/** A basket as the server stores it. Prices and times are calculated on each read. */
export interface StoredBasket {
  id: string;
  restaurantId: number;
  ownerId: string | undefined;
  /** Set if several people fill this basket. */
  groupOrder: GroupOrder | undefined;
  mode: HandoffMode;
  timeMode: TimeMode;
  /** Set only if `timeMode` is "advance". */
  wantedTime: LocalTime | undefined;
  lines: StoredLine[];
  /** Ids of removed lines are never reused. */
  lastLineId: number;
  coupon: { couponcode: string; description: string } | undefined;
  rewardIds: number[];
  tip: number;
  address: Address | undefined;
  /** By the field's id. */
  fieldValues: Map<number, string>;
  changedAt: number;
  wasValidated: boolean;
  /** The order that the basket has become. */
  orderId: string | undefined;
}

/** What to put into a new basket: the content of an earlier order or a favorite. */
export interface BasketSource {
  restaurantId: number;
  lines: LineRequest[];
  /** Skips unavailable products instead of throwing. */
  ignoreUnavailable: boolean;
  /** This and the fields below are used only if they are still possible. */
  mode?: HandoffMode;
  wantedTime?: LocalTime;
  address?: Address;
  fieldValues?: [id: number, value: string][];
}
