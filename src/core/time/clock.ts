// eslint-disable-next-line no-restricted-syntax -- the one place that asks the device
const deviceTime = () => Date.now();

let ahead = 0;

/** The one clock of the app, in milliseconds. Tests and the local build set it; it runs on from there. */
export const clock = {
  now(): number {
    return deviceTime() + ahead;
  },

  set(milliseconds: number): void {
    ahead = milliseconds - deviceTime();
  },

  /** Back to the device's own time. */
  reset(): void {
    ahead = 0;
  },
};
