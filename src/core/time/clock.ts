import { readStored, writeStored } from '../browser-storage';

// eslint-disable-next-line no-restricted-syntax -- the one place that asks the device
const deviceTime = () => Date.now();

const key = 'cv_clock_ahead';

let ahead = 0;

/** The one clock of the app, in milliseconds. Tests and the local build set it; it runs on from there. */
export const clock = {
  /** A device whose clock was wrong at the last visit is most likely still wrong. */
  begin(): void {
    ahead = Number(readStored('localStorage', key)) || 0;
  },

  now(): number {
    return deviceTime() + ahead;
  },

  set(milliseconds: number): void {
    ahead = milliseconds - deviceTime();
  },

  /** Sets it for the next visits, too: what they compare with was written by it. */
  correct(milliseconds: number): void {
    this.set(milliseconds);
    writeStored('localStorage', key, String(ahead));
  },

  /** Back to the device's own time. */
  reset(): void {
    ahead = 0;
  },
};

clock.begin();
