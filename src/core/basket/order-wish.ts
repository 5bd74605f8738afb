import type { Dayjs } from '../time/dayjs';
import type { Basket } from './basket';

/**
 * How and when a guest wants the food. It holds wherever the bag goes, also past a restaurant that can't
 * do so.
 */
export interface OrderWish extends Pick<Basket, 'deliverymode' | 'deliveryaddress'> {
  /** After a restart, a text. None: as soon as possible. */
  timewanted?: Dayjs | string | null;
}
