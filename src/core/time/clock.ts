import { readStored, writeStored } from '../browser-storage';

// eslint-disable-next-line no-restricted-syntax -- the one place that asks the device
const deviceTime = () => Date.now();

const key = 'cv_clock_ahead';

let ahead = 0;

/**
 * The app's clock, in milliseconds. Tests and the local build can set it; it continues from there.
 */
export const clock = {
  /** Restores the last correction, because a wrong device clock usually stays wrong. */
  begin(): void {
    ahead = Number(readStored('localStorage', key)) || 0;
  },

  now(): number {
    return deviceTime() + ahead;
  },

  set(milliseconds: number): void {
    ahead = milliseconds - deviceTime();
  },

  /**
   * Sets the clock and saves the correction for later visits, because their saved times depend on
   * it.
   */
  correct(milliseconds: number): void {
    this.set(milliseconds);
    writeStored('localStorage', key, String(ahead));
  },

  /** Returns to the device's own time. */
  reset(): void {
    ahead = 0;
  },
};

clock.begin();
