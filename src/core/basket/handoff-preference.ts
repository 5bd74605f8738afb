import type { Dayjs } from '../time/dayjs';
import type { Basket } from './basket';

/**
 * How and when a guest wants the food. It holds wherever the bag goes, also past a restaurant that can't
 * do so.
 */
export interface HandoffPreference extends Pick<Basket, 'deliverymode' | 'deliveryaddress'> {
  /** After a restart, a text. None: as soon as possible. */
  timewanted?: Dayjs | string | null;
}

/** As the bag is. How an empty one is picked up is the restaurant's choice, not the guest's. */
export function handoffPreferenceOf(basket: Basket): HandoffPreference {
  const { deliverymode, deliveryaddress, timewanted } = basket;
  const isOpen = basket.isEmpty() && !basket.isDelivery();
  return { deliverymode: isOpen ? 'pickup' : deliverymode, deliveryaddress, timewanted };
}
