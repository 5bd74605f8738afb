// How far an order has come.
import type { Environment } from '../core/config/environment.type';
import type { Order } from '../core/order/order';

/** The food is still to come. */
export function isUnderWay({ status }: Order): boolean {
  return status === 'In Progress' || status === 'Scheduled';
}

/** In hours after the food should be ready: what the device has heard of an order says nothing then. */
const credible = 3;

/** Somebody is working on it, as far as that is known now. */
export function isInTheMaking(order: Order): boolean {
  const due = order.readytime ?? order.timeplaced;
  return isUnderWay(order) && !due?.add(credible, 'hour').isBefore(order.getCurrentTime());
}

/** Nothing happens to it any more. Kitchens and drivers have names of their own for the way there. */
export function isOver({ status }: Order): boolean {
  return status === 'Completed' || status === 'Canceled';
}

/** Changed or canceled: the kitchen has not begun. */
export function canBeChanged(order: Order): boolean {
  return order.iseditable && order.isScheduledOrder();
}

/** How far an order has come, as a text key; none for a status that guests need not know. */
export function statusLabel(order: Order): string | undefined {
  const labels: Partial<Record<string, string>> = {
    'In Progress': 'Order.in_progress',
    Scheduled: 'Common.Labels.Scheduled',
    Canceled: 'Order.Canceled',
    Completed: order.isDelivery() ? 'Common.Labels.Delivered' : 'Common.Labels.Pickedup',
  };
  return labels[order.status];
}

/** How the guest gets the food. */
export function instructionsFor(order: Order, environment: Environment): string | undefined {
  if (order.isDelivery()) return environment.defaultDispatchMessage;
  if (order.isCurbside()) return environment.defaultCurbsideMessage;
  return order.isInStorePickup() ? environment.defaultPickupMessage : undefined;
}
