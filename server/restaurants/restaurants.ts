import type { LocalTime } from '../platform/local-time.ts';
import { PlatformError } from '../platform/platform-error.ts';
import type { Platform } from '../platform/platform.ts';
import type { HandoffMode, Restaurant } from './restaurant.ts';

/** What the restaurant charges and how long it takes; the app never reads these themselves. */
export interface HouseRules {
  taxRate: number;
  leadMinutes: number;
  deliveryZips: string[];
}

/** The restaurants, their hours and what each of them can do. */
export class Restaurants {
  constructor(private readonly platform: Platform) {}

  /** By id, reference or slug. Refuses an unknown one with 404. */
  find(key: number | string): Restaurant & { house: HouseRules } {
    throw new PlatformError(404, `There is no restaurant ${key}.`);
  }

  /** What the restaurant's wall clock shows now. */
  now(_restaurant: Restaurant): LocalTime {
    return this.platform.clock.now();
  }

  isOpen(_restaurant: Restaurant, _mode: HandoffMode, _time: LocalTime): boolean {
    return false;
  }
}
