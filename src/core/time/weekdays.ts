/**
 * Lists English day names from Sunday at index 0, matching `Date.getDay()`.
 */
export const weekdays = [
  'Sunday',
  'Monday',
  'Tuesday',
  'Wednesday',
  'Thursday',
  'Friday',
  'Saturday',
];
