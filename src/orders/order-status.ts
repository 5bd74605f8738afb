// The progress of an order.
import type { Environment } from '../core/config/environment.type';
import type { Order } from '../core/order/order';

/** The guest doesn't have the food yet. */
export function hasActiveStatus({ status }: Order): boolean {
  return status === 'In Progress' || status === 'Scheduled';
}

/** Whether the order is in progress. False if its saved status is too old to trust. */
export function isActive(order: Order): boolean {
  return hasActiveStatus(order) && !isLongAgo(order);
}

/** Whether the order was due more than three hours ago. */
export function isLongAgo(order: Order): boolean {
  const due = order.readytime ?? order.timeplaced;
  return !!due?.add(3, 'hour').isBefore(order.getCurrentTime());
}

/** Whether the order is finished. Checks final statuses only, because the others vary. */
export function isFinished({ status }: Order): boolean {
  return status === 'Completed' || status === 'Canceled';
}

/** Whether the guest can still change or cancel it: the restaurant hasn't started. */
export function canBeChanged(order: Order): boolean {
  return order.iseditable && order.isScheduledOrder();
}

/** Returns a translation key, or undefined for a status that doesn't concern guests. */
export function statusLabel(order: Order): string | undefined {
  const labels: Partial<Record<string, string>> = {
    'In Progress': 'Order.in_progress',
    Scheduled: 'Common.Labels.Scheduled',
    Canceled: 'Order.Canceled',
    Completed: order.isDelivery() ? 'Common.Labels.Delivered' : 'Common.Labels.Pickedup',
  };
  return labels[order.status];
}

/** Returns the brand's instructions for getting the food. */
export function instructionsFor(order: Order, environment: Environment): string | undefined {
  if (order.isDelivery()) return environment.defaultDispatchMessage;
  if (order.isCurbside()) return environment.defaultCurbsideMessage;
  return order.isInStorePickup() ? environment.defaultPickupMessage : undefined;
}
