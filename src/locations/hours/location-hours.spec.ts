/*
 * Checks both hours components against a clock fixed at a moment when the restaurant and London
 * have different weekdays. `show` renders either component with the shared calendars, and `rows`
 * reads the visible lines back as plain text.
 */
import { Type } from '@angular/core';
import { waitForRequests } from '../../api/testing/wait-for-requests';
import type { RestaurantData } from '../../core/restaurant/restaurant';
import { aRestaurant, openOn } from '../../core/testing/records';
import { clock } from '../../core/time/clock';
import { refreshTimeSignals } from '../../core/time/present';
import { openScreen } from '../../shared/testing/open-screen';
import { CustomBasicLocationHoursAccordionComponent } from './custom-basic-location-hours-accordion.component';
import { CustomBasicLocationHoursTabsComponent } from './custom-basic-location-hours-tabs.component';

describe('the hours of a restaurant', () => {
  // Tuesday at the restaurant, already Wednesday in London.
  beforeEach(() => clock.set(Date.parse('2026-03-11T02:00:00Z')));
  afterEach(() => clock.reset());

  // Curbside pickup has no calendar here, so that its tab has to fall back to the business hours.
  // The second business range ends at midnight, on the 12th.
  const calendars = {
    calendar: [
      {
        type: 'business' as const,
        ranges: [openOn(10, '07:00', '14:30'), openOn(11, '22:00', '00:00', 12)],
      },
      { type: 'drivethru' as const, ranges: [openOn(10, '06:00', '20:00')] },
    ],
  };

  // `data` is spread last, so a test can also replace the calendars.
  async function show(view: Type<unknown>, data: RestaurantData = {}): Promise<HTMLElement> {
    const location = aRestaurant({ calendars, ...data });
    return (await openScreen(view, { location } as object)).element;
  }
  const rows = (page: HTMLElement) =>
    [...page.querySelectorAll('dl > div')].map((row) =>
      row.textContent!.replace(/\s+/g, ' ').trim(),
    );

  it('mark today in the restaurant’s time zone', async () => {
    const page = await show(CustomBasicLocationHoursAccordionComponent);

    expect(page.querySelector('.current')!.textContent).toContain('7:00 AM until 2:30 PM');
    // Rows start on Sunday, so index 3 is Wednesday the 11th. Thursday stays closed although
    // Wednesday's range ends on its date.
    expect(rows(page)[3]).toContain('10:00 PM - 12:00 AM');
    expect(rows(page)[4]).toContain('Closed');
  });

  it('have a tab for each handoff mode', async () => {
    const page = await show(CustomBasicLocationHoursTabsComponent, {
      canpickup: false,
      supportscurbside: true,
      supportsdrivethru: true,
    });
    const tabs = [...page.querySelectorAll('button')];
    expect(tabs.map((tab) => tab.textContent!.trim())).toEqual([
      'Curbside Hours',
      'Drive Thru Hours',
    ]);
    // Index 2 is Tuesday. Curbside shows the business hours, while the drive-thru tab below shows
    // its own.
    expect(rows(page)[2]).toContain('7:00 AM to 2:30 PM');

    tabs[1]!.click();
    await vi.waitFor(() => expect(rows(page)[2]).toContain('6:00 AM to 8:00 PM'));
    // Recreates the tab objects. The drive-thru tab must stay selected, which works because the
    // component remembers its name.
    refreshTimeSignals();
    await waitForRequests();
    expect(rows(page)[2]).toContain('6:00 AM to 8:00 PM');
  });
});
