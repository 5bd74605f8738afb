import type { Basket } from '../../core/basket/basket';
import type { HandoffMode } from '../../core/basket/handoff-mode';
import type { Order } from '../../core/order/order';
import { orderTimeLabel } from '../../core/order/ready-time';
import type { Restaurant } from '../../core/restaurant/restaurant';
import { translate } from '../../core/texts/translate';

/** What the guest should know of a bag that has come to a restaurant. */
export interface BagMoveChanges {
  /** The names of what the restaurant does not have. */
  left: string[];
  /** How the food is had now, in a sentence. */
  how?: string;
  /** And when. */
  when?: string;
  /** Which discount the bag has lost. */
  discount?: string;
}

/** The same in sentences; none where all is as it was. */
export function sentencesOf(
  { left, how, when, discount }: BagMoveChanges,
  { storename: selectedLocation }: Restaurant,
): string[] {
  const missing = translate('Error.item_not_added_current_availability', { selectedLocation });
  return [
    left.length ? missing + left.join(', ') : [],
    how ?? [],
    when ?? [],
    discount ?? [],
  ].flat();
}

const pickupTexts: Partial<Record<HandoffMode, string>> = {
  pickup: 'Order.bag_moved.come_in',
  curbside: 'Order.bag_moved.to_your_car',
  drivethru: 'Order.bag_moved.drive_thru',
};

/** Nothing where it is as before, or as the guest has just asked. */
export function changedHow(
  before: Basket | Order,
  now: Basket,
  isAsked = false,
): string | undefined {
  const name = now.restaurant?.name ?? '';
  const isSame = before.isDelivery() === now.isDelivery();
  if (!isSame && !now.isDelivery()) {
    return isAsked ? undefined : translate('Order.bag_moved.no_delivery', { name });
  }
  if (!isSame && !isAsked) {
    const address = now.deliveryaddress?.streetaddress ?? '';
    return translate('Order.bag_moved.delivers_to', { name, address });
  }
  // What follows concerns food that was chosen for another place.
  if (!before.products.length) return undefined;
  if (now.isDelivery()) {
    return before.vendorid === now.vendorid
      ? undefined
      : translate('Order.bag_moved.delivers_now', { name });
  }
  const text = before.deliverymode !== now.deliverymode && pickupTexts[now.deliverymode];
  return text ? translate(text, { name }) : undefined;
}

/** `refusal`: why the time can't be kept. */
export function changedWhen(before: Basket, now: Basket, refusal = ''): string | undefined {
  if (!before.timewanted === !now.timewanted) return undefined;
  return now.timewanted
    ? translate('Order.bag_moved.time_again', { time: orderTimeLabel(now) })
    : `${refusal} ${translate('Order.bag_moved.asap')}`.trim();
}
