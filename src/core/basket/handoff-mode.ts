import type { CalendarType } from '../restaurant/calendar';

/** How the guest gets the food. */
export type HandoffMode = 'pickup' | 'curbside' | 'drivethru' | 'delivery' | 'dispatch';

/**
 * When the order is prepared: ASAP, at a chosen time, or (`manualfire`) when the guest releases it.
 */
export type TimeMode = 'asap' | 'advance' | 'later' | 'manualfire';

interface HandoffFacts {
  label: string;
  icon: string;
  /** The text before the restaurant's name or the address, such as "Pickup from". */
  placeLabel: string;
  isDelivery: boolean;
  /** The calendar with the hours of this handoff mode. */
  calendar: CalendarType;
}

const handoffModes: Partial<Record<string, HandoffFacts>> = {
  pickup: {
    label: 'Order.handoff_options.pickup',
    icon: '24-carry-out',
    placeLabel: 'Common.Labels.pickup_from',
    isDelivery: false,
    calendar: 'carryout',
  },
  curbside: {
    label: 'Order.handoff_options.curbside',
    icon: '24-curbside',
    placeLabel: 'Common.Labels.curbside_pickup_from',
    isDelivery: false,
    calendar: 'curbsidepickup',
  },
  drivethru: {
    label: 'Order.handoff_options.drive_thru',
    icon: '32-drive-thru',
    placeLabel: 'Common.Labels.drive_thru_from',
    isDelivery: false,
    calendar: 'drivethru',
  },
  delivery: {
    label: 'Order.handoff_options.delivery',
    icon: '24-delivery',
    placeLabel: 'Common.Labels.delivery_to',
    isDelivery: true,
    calendar: 'delivery',
  },
  dispatch: {
    label: 'Order.handoff_options.delivery',
    icon: '24-delivery',
    placeLabel: 'Common.Labels.delivery_to',
    isDelivery: true,
    calendar: 'dispatch',
  },
  // Past orders can have this mode, but the app doesn't offer it.
  dinein: {
    label: 'Order.handoff_options.dine-in',
    icon: '24-map-pin',
    placeLabel: 'Order.handoff_options.dine-in',
    isDelivery: false,
    calendar: 'business',
  },
} satisfies Record<HandoffMode | 'dinein', HandoffFacts>;

/** Returns label, icon and rules of a handoff mode, also of one that the app doesn't know. */
export function handoffFactsOf(mode: string): HandoffFacts {
  const label = mode.charAt(0).toUpperCase() + mode.slice(1).toLowerCase();
  const others = { icon: '24-map-pin', isDelivery: false, calendar: 'business' } as const;
  return handoffModes[mode] ?? { label, placeLabel: label, ...others };
}
