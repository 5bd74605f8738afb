/*
 * Runs the waitlist guards through Angular's router and checks the address at which a guest ends
 * up. `visit()` builds empty pages from `waitlistRoutes`, fakes the API and the platform check,
 * puts the restaurant and the party in the store, and navigates. The table gives a start address,
 * the guest's circumstances and the expected address, so a case covers the whole chain of
 * redirects rather than one guard. The clock is fixed before a visit, because opening hours and
 * the age of a party depend on the time.
 */
import { TestBed } from '@angular/core/testing';
import { provideRouter, Router } from '@angular/router';
import { setUpFakeApi } from '../api/testing/set-up-api';
import { setLocation } from '../core/state/app-state/app-state.actions';
import { StoreHandle } from '../core/state/root-state';
import { aRestaurant, openOn } from '../core/testing/records';
import { clock } from '../core/time/clock';
import type { WaitlistParty } from '../core/waitlist/waitlist-party';
import { SharedLocationService } from '../locations/shared-location.service';
import { UtilitiesService } from '../shared/platform/utilities.service';
import { LocalAppStateActions } from '../shared/state/local-app-state-actions';
import { waitlistRoutes } from './waitlist.routes';

/**
 * The `id` sets this party apart from the `{ party_size: 2 }` of the last case, which counts as
 * having left.
 */
const party: WaitlistParty = { id: 'pa-1', party_size: 2 };

describe('the waitlist guards', () => {
  const showLocationClosedModal = vi.fn();
  const hours = (isOpen: boolean) => ({
    calendars: [
      { type: 'business' as const, ranges: isOpen ? [openOn(10, '07:00', '14:30')] : [] },
    ],
  });

  // At the offset of -5 in the API's answer, 14:00 UTC is 09:00 on the 10th, inside the range from
  // 07:00 to 14:30 that `hours(true)` gives for that day.
  beforeEach(() => clock.set(Date.parse('2026-03-10T14:00:00Z')));
  afterEach(() => clock.reset());

  async function visit(
    address: string,
    {
      installed = false,
      isOpen = true,
      isKnownToOpen = true,
      status = 200,
      held = null as WaitlistParty | null,
      chosen = true,
      merchant = 'm-1' as string | null,
      edit = false,
    },
  ): Promise<string> {
    // This answer depends on `isOpen` alone, while the stored restaurant below also needs
    // `isKnownToOpen`. With only the latter false, the store says closed and the API says open, so
    // the guard has to go by the fresh answer to reach the form.
    setUpFakeApi().answer(
      'GET /stores/byref/101',
      { id: 7001, utcoffset: -5, ...hours(isOpen) },
      status,
    );
    // Only the guards are tested, so the pages are empty.
    const pages = waitlistRoutes.map(({ path, pathMatch, data, canActivate }) => ({
      path,
      pathMatch,
      data,
      canActivate,
      children: [],
    }));
    TestBed.configureTestingModule({
      providers: [
        provideRouter([{ path: 'waitlist', children: pages }]),
        { provide: UtilitiesService, useValue: { canFollowParty: () => installed } },
        { provide: SharedLocationService, useValue: { showLocationClosedModal } },
      ],
    });
    const cuvel = { oloEngageMerchantId: merchant };
    const restaurant = aRestaurant({ cuvel, ...hours(isOpen && isKnownToOpen) });
    if (chosen) TestBed.inject(StoreHandle).dispatch(setLocation(restaurant));
    TestBed.inject(LocalAppStateActions).setWaitlistDetails(held);
    const router = TestBed.inject(Router);
    // `WaitlistFormGuard` reads `edit` from the state of the current navigation, so it is passed
    // here and not in the address.
    await router.navigateByUrl(address, { state: { edit } });
    return router.url;
  }

  // A case may take several redirects. For the game in a browser, `canFollowParty()` is false but
  // the route has `installed: true`, so the party guard leads to `/waitlist`, where the entry
  // guard finds the party and goes on to `/waitlist/confirm`.
  it.each([
    {
      who: 'a guest without a restaurant to the finder',
      from: '/waitlist',
      chosen: false,
      to: '/waitlist',
    },
    { who: 'a guest of an open restaurant to its form', from: '/waitlist', to: '/waitlist/form' },
    {
      who: 'a guest with outdated opening hours to the form',
      from: '/waitlist',
      isKnownToOpen: false,
      to: '/waitlist/form',
    },
    {
      who: 'a guest whose restaurant fails to load to the form',
      from: '/waitlist',
      isKnownToOpen: false,
      status: 500,
      to: '/waitlist/form',
    },
    {
      who: 'a guest of a closed restaurant to the finder',
      from: '/waitlist',
      isOpen: false,
      to: '/waitlist/change',
    },
    {
      who: 'a guest of a restaurant without a waitlist to the finder',
      from: '/waitlist/form',
      merchant: null,
      to: '/waitlist/change',
    },
    {
      who: 'a party to its page, even if the restaurant is closed',
      from: '/waitlist',
      held: party,
      isOpen: false,
      to: '/waitlist/confirm',
    },
    {
      who: 'a party in the installed app to its page there',
      from: '/waitlist',
      held: party,
      installed: true,
      to: '/waitlist/info',
    },
    {
      who: 'a party of another day to the form',
      from: '/waitlist',
      held: {
        ...party,
        created_at: '2026-03-09T14:00:00Z',
        location: { id: 7002, name: 'Foundry Row' },
      },
      to: '/waitlist/form',
    },
    {
      who: 'a party from the form to its page',
      from: '/waitlist/form',
      held: party,
      to: '/waitlist/confirm',
    },
    {
      who: 'a party that wants to edit to the form',
      from: '/waitlist/form',
      held: party,
      edit: true,
      to: '/waitlist/form',
    },
    {
      who: 'a party in a browser from the game to its page',
      from: '/waitlist/game',
      held: party,
      to: '/waitlist/confirm',
    },
    {
      who: 'a party that has left to the form',
      from: '/waitlist/info',
      held: { party_size: 2 },
      to: '/waitlist/form',
    },
  ])('lead $who', async ({ from, to, ...guest }) => {
    expect(await visit(from, guest)).toBe(to);
  });
});
