/*
 * Checks the validity period of CMS content against a fixed local time, including bounds that are
 * missing, empty or unreadable.
 */
import { clock } from '../time/clock';
import { isNowWithin, momentOf } from './validity';

describe('CMS content', () => {
  afterEach(() => vi.restoreAllMocks());

  it.each([
    { start: '2026-06-01T00:00:00', end: '2026-06-30T10:00:00', shows: true },
    { start: '2026-06-30T10:00:01', end: '2026-07-30T10:00:00', shows: false },
    { start: '2026-06-01', end: '2026-06-30', shows: false },
    { start: '2026-06-30', end: '2026-07-01', shows: true },
    { start: '2026-06-01', end: undefined, shows: false },
    { start: '', end: '2026-07-01', shows: false },
    { start: 'soon', end: '2026-07-01', shows: false },
  ])('from "$start" to "$end" is valid: $shows', ({ start, end, shows }) => {
    // Months count from 0, so this is June 30, 10:00. An end of "2026-06-30" means midnight at the
    // start of that day and has already passed.
    vi.spyOn(clock, 'now').mockReturnValue(new Date(2026, 5, 30, 10, 0).getTime());
    expect(isNowWithin(start, end)).toBe(shows);
  });

  it('`daysBefore` subtracts calendar days', () => {
    expect(momentOf('2026-06-30T10:00:00', 14)).toBe(new Date(2026, 5, 16, 10, 0).getTime());
  });
});
