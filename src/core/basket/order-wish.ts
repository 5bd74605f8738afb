import type { Basket } from './basket';

/**
 * How and when a guest wants the food. It holds wherever the bag goes, also past a restaurant that can't
 * do so.
 */
export type OrderWish = Pick<Basket, 'deliverymode' | 'deliveryaddress' | 'timewanted'>;
