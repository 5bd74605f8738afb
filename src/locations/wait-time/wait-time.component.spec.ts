/*
 * Checks the badge's text and color class together, from a restaurant's raw wait times through the
 * estimate to the rendered component.
 */
import { aRestaurant } from '../../core/testing/records';
import { getWaitTimeEstimate } from '../../core/waitlist/wait-time';
import { openScreen } from '../../shared/testing/open-screen';
import { WaitTimeComponent } from './wait-time.component';

describe('the wait time badge', () => {
  // 15, 30 and 31 sit on the edges of the bands: 15 and 30 still belong to the lower one.
  it.each([
    { maxWait: 15, isClosed: false, text: '5-15 min wait', band: 'under15' },
    { maxWait: 30, isClosed: false, text: '5-30 min wait', band: 'btw15-30' },
    { maxWait: 31, isClosed: false, text: '5-31 min wait', band: 'over30' },
    { maxWait: undefined, isClosed: false, text: 'Unknown wait', band: '' },
    { maxWait: null, isClosed: false, text: 'Unknown wait', band: '' },
    { maxWait: 15, isClosed: true, text: 'Closed', band: 'closed' },
  ])('shows "$text" in the color of "$band"', async ({ maxWait, isClosed, text, band }) => {
    // The party of four comes first with 50 to 60 minutes, so an estimate that took the first
    // entry would fail. Undefined stands for an empty list, null for an entry without an upper
    // end.
    const waitTimes =
      maxWait !== undefined
        ? [
            { partySize: 4, minWait: 50, maxWait: 60 },
            { partySize: 2, minWait: 5, maxWait },
          ]
        : [];
    const estimate = getWaitTimeEstimate(aRestaurant({ cuvel: { waitTimes } }));

    const badge = await openScreen(WaitTimeComponent, { ...estimate, isClosed });
    expect(badge.text()).toBe(text);
    expect(badge.element.className).toBe(band);
  });
});
