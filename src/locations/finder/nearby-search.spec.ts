/*
 * Takes `NearbySearch` through its states against a local platform and a fake device position. A
 * search goes from 'searching' to 'answered', 'unlocated' or 'failed', while 'asking' waits for
 * the guest to choose. Each test gets a new search, and `ends` polls until it reaches a state.
 */
import { TestBed } from '@angular/core/testing';
import {
  breakfast,
  setUpLocalPlatform,
} from '../../api/store-actions/testing/set-up-local-platform';
import { waitForRequests } from '../../api/testing/wait-for-requests';
import { clock } from '../../core/time/clock';
import { setUpFakePosition } from '../testing/set-up-fake-position';
import { NearbySearch } from './nearby-search';

const harrowby = { latitude: 40.3, longitude: -87.75 };

describe('the search for restaurants', () => {
  const flows = setUpLocalPlatform();
  let search: NearbySearch;

  beforeEach(() => {
    TestBed.configureTestingModule({ providers: [NearbySearch] });
    search = TestBed.inject(NearbySearch);
  });
  afterEach(() => vi.unstubAllGlobals());

  const ends = (state: string) => vi.waitUntil(() => search.state() === state);
  const nearest = () => search.restaurants()[0]?.name;

  it('starts around the device if location is allowed', async () => {
    const device = setUpFakePosition();
    // Not awaited, because the device reports its position only further down, and the state in
    // between is checked first.
    void search.start();
    expect(search.state()).toBe('searching');
    await device.isAt(40.41, -87.59);

    await ends('answered');
    expect(nearest()).toBe('Foundry Row');
  });

  it('lets the guest choose a place while the permission prompt is open', async () => {
    const device = setUpFakePosition('prompt');
    await search.start();
    expect(search.state()).toBe('asking');

    search.searchAround(harrowby);
    await ends('answered');
    // The position arrives after the guest's own choice has been answered. Waiting for requests
    // gives any search it might set off time to finish, and Old Mill must still come first.
    await device.isAt(40.4, -87.6);
    await waitForRequests();

    expect(nearest()).toBe('Old Mill');
  });

  it.each([
    { code: 1, reason: 'Error.allow_location' },
    { code: 2, reason: 'Error.location_info_unavailable' },
    { code: 3, reason: 'Error.location_request_timed_out' },
  ])('explains geolocation error $code', async ({ code, reason }) => {
    const device = setUpFakePosition();
    search.searchAroundDevice();
    await device.refuses(code);

    await ends('unlocated');
    expect(search.reason()).toBe(reason);
  });

  it('times out if the browser never reports a dismissed permission prompt', async () => {
    setUpFakePosition('prompt');
    // The fake timers have to be in place before the search sets its timeout. Advancing them by
    // 20,000 ms stands for 20 seconds without an answer from the browser.
    vi.useFakeTimers();
    search.searchAroundDevice();
    await vi.advanceTimersByTimeAsync(20_000);
    vi.useRealTimers();

    expect(search.state()).toBe('unlocated');
  });

  it('shows no error if the guest did not ask for their position', async () => {
    const device = setUpFakePosition('denied');
    await search.start();
    // The same refusal leads to 'unlocated' after `searchAroundDevice`. Here the search began
    // through `start`, without a request by the guest, so it must stay at 'asking'.
    await device.refuses(1);
    await waitForRequests();

    expect(search.state()).toBe('asking');
  });

  it('shows which restaurants are open even if the device’s clock is days behind', async () => {
    // Sets the app's clock back by 9 * 24 * 3,600,000 = 777,600,000 ms, which is nine days. The
    // restaurant must still count as open, so its hours can't be judged by this clock alone.
    clock.set(breakfast - 9 * 24 * 3_600_000);
    search.searchAround(harrowby);
    await vi.waitFor(() => expect(search.restaurants()[0]?.isOpenForBusiness()).toBe(true));
  });

  it('can be repeated after a server error', async () => {
    flows.refuse('GET /stores/near', 500);
    search.searchAround(harrowby);
    await ends('failed');

    // `repeat` takes no place, so the search has to remember the last one. Old Mill as the nearest
    // result shows that it was Harrowby again.
    search.repeat();
    await ends('answered');
    expect(nearest()).toBe('Old Mill');
  });

  describe('when the guest returns to the app', () => {
    const comeBack = () => {
      // The browser fires this event on leaving as well as on returning; `hidden` being false is
      // what marks a return.
      vi.spyOn(document, 'hidden', 'get').mockReturnValue(false);
      document.dispatchEvent(new Event('visibilitychange'));
    };

    it('refreshes results that are hours old', async () => {
      search.searchAround(harrowby);
      await ends('answered');
      const [before] = search.restaurants();
      // The results are still fresh here, so returning must leave the state at 'answered'.
      comeBack();
      expect(search.state()).toBe('answered');

      // Moves the time on by 12 hours, or 43,200,000 ms. The state is read straight after the
      // event, so the search has to switch to 'searching' without waiting for anything.
      flows.setTime(breakfast + 12 * 3_600_000);
      comeBack();
      expect(search.state()).toBe('searching');
      await ends('answered');
      // Compares identity, so the same restaurant passes as long as it is a newly loaded object.
      expect(search.restaurants()[0]).not.toBe(before);
    });

    it('retries once the connection is back', async () => {
      flows.refuse('GET /stores/near', 500);
      search.searchAround(harrowby);
      await ends('failed');

      // Goes to the window, where browsers report a restored connection, while `comeBack` uses the
      // document.
      dispatchEvent(new Event('online'));
      await ends('answered');
    });

    it('searches around the device once location is allowed', async () => {
      const silent = setUpFakePosition('denied');
      search.searchAroundDevice();
      await silent.refuses(1);
      await ends('unlocated');

      // Allows location before the guest returns, so that the search finds the new permission when
      // the event reaches it.
      const device = setUpFakePosition();
      comeBack();
      await device.isAt(40.4, -87.6);
      await ends('answered');
    });
  });
});
