/*
 * Derives the driver's progress from the clock, so no delivery status has to be stored.
 */
import type { Shop } from '../baskets/shop.ts';
import type { StoredOrder } from './stored-order.ts';

const statuses = ['Pending', 'Driver assigned', 'On the way', 'Delivered'];

/** Returns the status of the delivery, or an empty list if the order isn't delivered. */
export function deliveryOf(shop: Shop, order: StoredOrder): object[] {
  if (!order.basket.deliveryaddress) return [];
  const { restaurants } = shop;
  const now = restaurants.now(restaurants.find(order.restaurantId));
  const progress = (now - order.startsAt) / (order.endsAt - order.startsAt);
  // Splits the time from start to end into thirds: 16 minutes into 47 gives 1.02, so step 1. The
  // limits cover orders that haven't started and ones that ended long ago.
  const step = Math.min(Math.max(Math.floor(progress * 3), 0), 3);
  return [
    {
      id: 1,
      status: statuses[step],
      drivername: step > 0 ? 'Imre' : null,
      driverphonenumber: step > 0 ? '2175550177' : null,
      deliveryservice: 'Swiftlet',
    },
  ];
}
