import { PlatformError } from '../platform/platform-error.ts';
import type { Platform } from '../platform/platform.ts';

export class Waitlist {
  constructor(protected readonly platform: Platform) {}

  /** Sets fields by hand, for developers and tests. */
  change(partyId: string, _fields: Record<string, unknown>): unknown {
    throw new PlatformError(404, `There is no party ${partyId}.`);
  }
}
