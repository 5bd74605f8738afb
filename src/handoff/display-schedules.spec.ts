/*
 * Checks how the hours of one product schedule are put into words beside the closing times of a
 * restaurant. Each row builds a restaurant from a list of closing times, starting on Monday, and
 * compares the whole result.
 */
import { AvailabilitySchedule, ScheduleData } from '../core/menu/availability-schedule';
import { aRestaurant, openOn } from '../core/testing/records';
import { returnNewRanges } from './display-schedules';

const monday = 9;
/** Open on each day from Monday on until these times. */
const openUntil = (...ends: string[]) =>
  aRestaurant({
    calendars: [
      { type: 'business', ranges: ends.map((end, day) => openOn(monday + day, '07:00', end)) },
    ],
  });

const mornings = { day: 'everyday', startTime: '07:00', endTime: '14:30' };
/**
 * Closing times for Monday to Friday. A row adds Saturday and Sunday, and a day left out has no
 * range, so the restaurant is closed then.
 */
const five = Array<string>(5).fill('14:30');

describe('the hours of a product beside those of its restaurant', () => {
  // In the first row the product ends at 14:30. That is closing time on weekdays, so the end
  // becomes "Close" and the start stays 07:00. At weekends the restaurant stays open until 15:00,
  // so the end stays and the start becomes "Open".
  it.each<{ name: string; ends: string[]; data: ScheduleData; shown: unknown }>([
    {
      name: 'differ on weekends',
      ends: [...five, '15:00', '15:00'],
      data: mornings,
      shown: [
        { day: ['Weekdays'], startTime: '07:00', endTime: 'Close' },
        { day: ['Weekends'], startTime: 'Open', endTime: '14:30' },
      ],
    },
    {
      name: 'are the same every day',
      ends: [...five, '14:30', '14:30'],
      data: { ...mornings, endTime: '11:00' },
      shown: [{ day: ['Everyday'], startTime: 'Open', endTime: '11:00' }],
    },
    {
      name: 'name the days where one is closed',
      ends: [...five, '14:30'],
      data: { day: 'everyday' },
      shown: [
        {
          day: ['Monday', 'Tuesday', 'Wednesday', 'Thursday', 'Friday', 'Saturday', 'Sunday'],
          startTime: 'Open',
          endTime: 'Close',
        },
      ],
    },
    {
      name: 'are nothing where the schedule is for other restaurants',
      ends: five,
      data: { ...mornings, storeIds: ['999'] },
      shown: undefined,
    },
  ])('$name', ({ ends, data, shown }) => {
    expect(returnNewRanges([new AvailabilitySchedule(data)], openUntil(...ends))).toEqual(shown);
  });
});
