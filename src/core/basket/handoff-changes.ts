import type { Order } from '../order/order';
import { orderTimeLabel } from '../order/ready-time';
import { translate } from '../texts/translate';
import type { Basket } from './basket';
import { foodLines } from './food-lines';
import type { HandoffMode } from './handoff-mode';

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
  if (!isSame && !isRequested) {
    const address = now.deliveryaddress?.streetaddress ?? '';
    return translate('Order.bag_moved.delivers_to', { name, address });
  }
  // The texts below only matter if the bag had products.
  if (!foodLines(before).length) return undefined;
  if (now.isDelivery()) {
    return before.vendorid === now.vendorid
      ? undefined
      : translate('Order.bag_moved.delivers_now', { name });
  }
  const text = before.deliverymode !== now.deliverymode && pickupTexts[now.deliverymode];
  return text ? translate(text, { name }) : undefined;
}

/** `refusal` says why the old time couldn't be kept. */
export function describeTimeChange(before: Basket, now: Basket, refusal = ''): string | undefined {
  if (!before.timewanted === !now.timewanted) return undefined;
  return now.timewanted
    ? translate('Order.bag_moved.time_again', { time: orderTimeLabel(now) })
    : `${refusal} ${translate('Order.bag_moved.asap')}`.trim();
}
