import { aRestaurant, openOn } from '../core/testing/records';
import { clock } from '../core/time/clock';
import { openScreen } from '../shared/testing/open-screen';
import { RestaurantFactsComponent } from './restaurant-facts.component';

describe('the facts of a restaurant', () => {
  beforeEach(() => clock.set(Date.parse('2026-03-10T14:00:00Z')));
  afterEach(() => clock.reset());

  it.each([
    { ranges: [openOn(10, '07:00', '14:30')], text: 'Open 7:00 AM to 2:30 PM' },
    { ranges: [openOn(10, '17:00', '21:00')], text: 'Closed Opens today at 5:00 PM' },
    { ranges: [], text: 'Closed' },
    // Unknown hours don't mean that the restaurant is closed.
    { ranges: undefined, text: '' },
  ])('$text', async ({ ranges, text }) => {
    const calendars = ranges ? [{ type: 'business' as const, ranges }] : null;
    const location = aRestaurant({ calendars });
    const { element } = await openScreen(RestaurantFactsComponent, { location });
    expect([...element.children].map((part) => part.textContent.trim()).join(' ')).toBe(text);
  });
});
