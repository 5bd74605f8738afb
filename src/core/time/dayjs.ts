import dayjs from 'dayjs/esm';
import customParseFormat from 'dayjs/esm/plugin/customParseFormat';
import utc from 'dayjs/esm/plugin/utc';
import { appClock, fixedOffset } from './dayjs-plugins';

dayjs.extend(utc);
dayjs.extend(fixedOffset);
dayjs.extend(customParseFormat);
dayjs.extend(appClock);

/**
 * Day.js with the app's plugins: `dayjs()` uses the app's clock, and `utcOffset` works near
 * daylight saving changes.
 */
export { dayjs };
export type { Dayjs } from 'dayjs/esm';
