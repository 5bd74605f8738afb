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
 * Returns the preference that a basket expresses. For an empty pickup basket, the restaurant chose
 * the mode, not the guest, so that counts as plain pickup.
 */
export function handoffPreferenceOf(basket: Basket): HandoffPreference {
  const { deliverymode, deliveryaddress, timewanted } = basket;
  const isOpen = basket.isEmpty() && !basket.isDelivery();
  return { deliverymode: isOpen ? 'pickup' : deliverymode, deliveryaddress, timewanted };
}
