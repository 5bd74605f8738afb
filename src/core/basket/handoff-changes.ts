import type { Order } from '../order/order';
import { orderTimeLabel } from '../order/ready-time';
import { translate } from '../texts/translate';
import { addressText } from './agreed-terms';
import type { Basket } from './basket';
import { foodLines } from './food-lines';
import { HandoffMode, handoffFactsOf } from './handoff-mode';
import type { HandoffPreference } from './handoff-preference';

const pickupTexts: Partial<Record<HandoffMode, string>> = {
  pickup: 'Order.bag_moved.come_in',
  curbside: 'Order.bag_moved.to_your_car',
  drivethru: 'Order.bag_moved.drive_thru',
};

/** Returns undefined if the handoff is unchanged or as the guest has just asked. */
export function describeHandoffChange(
  before: Basket | Order,
  now: Basket,
  isRequested = false,
): string | undefined {
  const name = now.restaurant?.name ?? '';
  const isSame = before.isDelivery() === now.isDelivery();
  if (!isSame && !now.isDelivery()) {
    return isRequested ? undefined : translate('Order.bag_moved.no_delivery', { name });
  }
  if (!isSame && !isRequested) return describeDelivery(now);
  // The texts below only matter if the bag had products.
  if (!foodLines(before).length) return undefined;
  if (now.isDelivery()) {
    return before.vendorid === now.vendorid
      ? undefined
      : translate('Order.bag_moved.delivers_now', { name });
  }
  return before.deliverymode === now.deliverymode ? undefined : describePickup(now);
}

/**
 * A reorder goes where the earlier order went. Says so if the guest had chosen delivery to another
 * place.
 */
export function describeReorderHandoff(
  order: Order,
  preference: HandoffPreference,
  now: Basket,
): string | undefined {
  const change = describeHandoffChange(order, now);
  if (change || !handoffFactsOf(preference.deliverymode).isDelivery) return change;
  if (!now.isDelivery()) return describePickup(now);
  return addressText(preference) === addressText(now) ? undefined : describeDelivery(now);
}

function describeDelivery({ restaurant, deliveryaddress: to }: Basket): string {
  const address = [to?.streetaddress, to?.building].filter(Boolean).join(', ');
  return translate('Order.bag_moved.delivers_to', { name: restaurant?.name ?? '', address });
}

function describePickup({ restaurant, deliverymode }: Basket): string | undefined {
  const text = pickupTexts[deliverymode];
  return text && translate(text, { name: restaurant?.name ?? '' });
}

/** `refusal` says why the old time couldn't be kept. */
export function describeTimeChange(before: Basket, now: Basket, refusal = ''): string | undefined {
  if (!before.timewanted === !now.timewanted) return undefined;
  return now.timewanted
    ? translate('Order.bag_moved.time_again', { time: orderTimeLabel(now) })
    : `${refusal} ${translate('Order.bag_moved.asap')}`.trim();
}
