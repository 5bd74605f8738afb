import type { Dayjs } from '../time/dayjs';
import type { Basket } from './basket';

/**
 * The handoff, address and time that a guest prefers. It's kept when the bag moves to a restaurant
 * that doesn't support them.
 */
export interface HandoffPreference extends Pick<Basket, 'deliverymode' | 'deliveryaddress'> {
  /** A string after a restart; null or undefined means ASAP. */
  timewanted?: Dayjs | string | null;
}

/**
 * Returns the guest's preference, as set in the basket. In an empty basket, a mode such as curbside
 * is the restaurant's default and not the guest's choice, so it counts as pickup.
 */
export function handoffPreferenceOf(basket: Basket): HandoffPreference {
  const { deliverymode, deliveryaddress, timewanted } = basket;
  const isDefaultMode = basket.isEmpty() && !basket.isDelivery();
  return { deliverymode: isDefaultMode ? 'pickup' : deliverymode, deliveryaddress, timewanted };
}
