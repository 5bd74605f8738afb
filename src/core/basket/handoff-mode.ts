/** How the guest gets the food. */
export type HandoffMode = 'pickup' | 'curbside' | 'drivethru' | 'delivery' | 'dispatch';

/** When: as soon as possible, at a wanted time, or when the guest says so. */
export type TimeMode = 'asap' | 'advance' | 'later' | 'manualfire';
