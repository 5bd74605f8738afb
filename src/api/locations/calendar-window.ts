import { dayjs } from '../../core/time/dayjs';

/** Asks for the opening hours from yesterday up to some days ahead, with whatever restaurants come. */
export function calendarWindow(daysAhead: number): Record<string, string> {
  return {
    cuvel: 'calendars',
    cuvel_calendars_from: dayjs().subtract(1, 'day').format('YYYYMMDD'),
    cuvel_calendars_to: dayjs().add(daysAhead, 'day').format('YYYYMMDD'),
  };
}
