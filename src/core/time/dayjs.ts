import dayjs from 'dayjs/esm';
import calendar from 'dayjs/esm/plugin/calendar';
import customParseFormat from 'dayjs/esm/plugin/customParseFormat';
import utc from 'dayjs/esm/plugin/utc';
import { appClock, fixedOffset } from './dayjs-plugins';

dayjs.extend(utc);
dayjs.extend(fixedOffset);
dayjs.extend(customParseFormat);
dayjs.extend(calendar);
dayjs.extend(appClock);

/** Day.js as the app uses it: `dayjs()` is the time of our clock, `utcOffset` is safe at any date. */
export { dayjs };
export type { Dayjs } from 'dayjs/esm';
