/*
 * Checks what stays and what goes when a user signs out, and how refreshing the user copes with
 * late, failing or incomplete responses. Dana is signed in before each test. The sign-out tests
 * fill the state, leave, and then look at the bag and the personal fields. The refresh tests
 * control the time, the order and the content of the profile responses, because a response may
 * arrive after a logout or after a newer change.
 */
import { TestBed } from '@angular/core/testing';
import { UserDeliveryAddress } from '../../core/order/delivery-address';
import { SignalsService } from '../../core/signals/signals.service';
import { setOrderTime } from '../../core/state/local-app-state/local-app-state.actions';
import { StoreHandle } from '../../core/state/root-state';
import { dayjs } from '../../core/time/dayjs';
import { CuvelSSOProvider } from '../../core/user/cuvel-sso-provider';
import { Profile } from '../../core/user/profile';
import { User } from '../../core/user/user';
import { signInDana } from '../testing/local-platform';
import { SessionActions } from './session-actions';
import { breakfast, setUpLocalPlatform } from './testing/set-up-local-platform';

describe('a signed-in user', () => {
  const flows = setUpLocalPlatform();
  beforeEach(signInDana);

  // The permission to log out has to be set before the action runs, so the tests in which the user
  // leaves on purpose go through this helper.
  function leave(): Promise<void> {
    TestBed.inject(SignalsService).setAllowLogout(true);
    return flows.actions.userLoggedOut();
  }

  it('keeps only the bag after signing out', async () => {
    const { actions } = flows;
    await actions.createBasket(7001);
    await actions.addToBasket([{ productid: 70011101, quantity: 2 }]);
    await Promise.all([
      actions.getUserAddresses(),
      actions.getUserBillingAccounts(),
      actions.getUserFavoriteLocations(),
      actions.getFavoriteOrders(),
      actions.getRecentOrders(),
      actions.getContactDetails(),
      actions.getContactOptions(),
      actions.getRewards(),
    ]);
    actions.addGuestAddress(new UserDeliveryAddress({ streetaddress: '12 Tailor St' }));
    // This and the guest address above fill `curbsideArrivalOrders` and `addressesGuest`, which
    // none of the reads do.
    await actions.sendCurbsideArrivalEventToAPI(flows.state.recent!.find((o) => o.isCurbside())!);
    const { basket } = flows.state;
    const personal = [
      ...(['addresses', 'billingAccounts', 'favoriteLocations', 'favoriteOrders'] as const),
      ...(['recent', 'contactDetails', 'contactOptions', 'rewards', 'loyaltyScheme'] as const),
      ...(['authentication', 'authenticationOauth'] as const),
      ...(['addressesGuest', 'curbsideArrivalOrders'] as const),
    ];
    // Each field must have a value first. Otherwise the check for undefined after the logout would
    // pass without proving a removal. The second argument names the field if the check fails.
    for (const field of personal) expect(flows.state[field], field).toBeTruthy();

    const requests = await flows.requestsOf(leave());

    expect(requests).toContain('DELETE /profiles/logout');
    for (const field of personal) expect(flows.state[field], field).toBeUndefined();
    expect(flows.state.logout).toBe(true);
    // The bag is rebuilt as a new basket when the user is removed, so the id changes while the
    // dishes stay the same.
    expect(flows.state.basket?.id).not.toBe(basket?.id);
    expect(flows.state.basket?.products).toMatchObject([{ name: 'Buttermilk Stack', quantity: 2 }]);
  });

  // Both bags start with noon tomorrow. `withoutOwner` resets an empty bag to `asap` with no time,
  // whereas a bag with a dish keeps 12:00.
  it.each([
    { bag: 'an empty bag', dishes: [], time: undefined },
    { bag: 'a bag with a dish', dishes: [{ productid: 70011101, quantity: 1 }], time: '12:00' },
  ])('leaves the next person $bag with the time: $time', async ({ dishes, time }) => {
    const tomorrowNoon = dayjs(breakfast).utcOffset(-5).add(1, 'day').hour(12).minute(0);
    await flows.actions.createBasket(7001, tomorrowNoon);
    TestBed.inject(StoreHandle).dispatch(setOrderTime(tomorrowNoon));
    if (dishes.length) await flows.actions.addToBasket(dishes);

    // Has to come before the logout, because it takes the address, the car and possibly the time
    // off the bag that the logout then rebuilds.
    TestBed.inject(SessionActions).releaseBelongings();
    await leave();

    expect(flows.state.basket?.vendorid).toBe(7001);
    expect(flows.state.basket?.timewanted?.format('HH:mm')).toBe(time);
    const { selectedOrderTime } = TestBed.inject(StoreHandle).getValue().localAppState;
    // The separately chosen order time is cleared in both cases, even when the bag keeps its own.
    expect(selectedOrderTime).toBeUndefined();
  });

  it('stays signed out when a pending response arrives', async () => {
    flows.delay('GET /profiles', 100);
    flows.delay('GET /olo/users/userdeliveryaddresses', 100);
    // Both requests start while Dana is signed in, and their delay of 100 ms lets the logout
    // overtake them.
    const late = [flows.actions.refreshCuvelUser(), flows.actions.getUserAddresses()];

    await leave();
    await Promise.allSettled(late);

    expect(flows.state).toMatchObject({ authentication: undefined, addresses: undefined });
  });

  it('is refreshed with one request, and stays signed in when that fails', async () => {
    const read = () => flows.requestsOf(flows.actions.refreshCuvelUser());
    expect(await read()).toEqual(['GET /profiles']);
    // The token has expired by now.
    flows.setTime(breakfast + 2 * 3_600_000);
    // An expired token costs one more request, which renews it, but the profile is still read just
    // once.
    expect(await read()).toEqual(['GET /profiles', 'POST /profiles/refresh']);

    flows.refuse('GET /profiles', 500);
    await expect(flows.actions.refreshCuvelUser()).rejects.toBeDefined();
    const { userguid } = flows.state.authentication!;
    // The first answer has neither id nor phone number, and the second has the id but no phone
    // number. Dana has both, so `requireBody` must reject each answer before its name reaches the
    // state.
    for (const half of [{}, { userId: userguid, firstName: 'Nobody' }]) {
      flows.answer('GET /profiles', half);
      await expect(flows.actions.refreshCuvelUser()).rejects.toBeDefined();
    }
    expect(flows.state.authentication?.firstname).toBe('Dana');
  });

  it('keeps a saved change when an older profile arrives later', async () => {
    const provider = TestBed.inject(CuvelSSOProvider);
    const older = await provider.getUser();
    let arrive = (_user: User) => {};
    const late = new Promise<User>((resolve) => (arrive = resolve));
    // Holds back just the first read. `refreshCuvelUser` reads again when `savedDataVersion` has
    // changed in the meantime, and that second read gets the real, newer profile.
    vi.spyOn(provider, 'getUser').mockReturnValueOnce(late);
    // Must start before the change below, so that it remembers the version from before the save.
    const refreshed = flows.actions.refreshCuvelUser();

    await flows.actions.updateUser(new Profile({ firstName: 'Dora' }));
    arrive(older);
    await refreshed;

    expect(flows.state.authentication?.firstname).toBe('Dora');
  });

  it('is signed out on this device when the server rejects the token', async () => {
    flows.refuse('GET /profiles', 401);
    // The second refusal is for the attempt that follows the renewal of the token. With only one,
    // the refresh would recover and Dana would stay signed in.
    flows.refuse('GET /profiles', 401);

    const requests = await flows.requestsOf(
      flows.actions.refreshCuvelUser().catch(() => undefined),
    );

    expect(requests).toEqual(['GET /profiles', 'GET /profiles', 'POST /profiles/refresh']);
    // `SessionActions` starts removing the user without making its caller wait, so the test polls
    // the state instead of checking it at once.
    await vi.waitUntil(() => !flows.state.authentication);
  });
});
