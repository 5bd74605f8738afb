/*
 * Starts orders through FinderService against a local platform, with a fake guest in place of the
 * modals and the page. A typical test prepares a bag, the clock or some settings, starts an order
 * and compares the outcome with the modals that opened, the address reached and the basket on the
 * platform. Replies are queued in `guest.answers` before the start and used up in turn; a modal
 * without a queued reply is accepted. Filling a bag or choosing a location must therefore come
 * before the start under test, and `guest.modals` is emptied where an earlier start would blur the
 * result.
 */
import { HttpErrorResponse } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import { firstValueFrom, of } from 'rxjs';
import { CuvelLocationService } from '../api/locations/cuvel-location.service';
import { breakfast, setUpLocalPlatform } from '../api/store-actions/testing/set-up-local-platform';
import { BasketProduct } from '../core/basket/basket-product';
import { ENVIRONMENT } from '../core/config/environment';
import { Environment } from '../core/config/environment.type';
import { DeliveryAddress, UserDeliveryAddress } from '../core/order/delivery-address';
import { Restaurant } from '../core/restaurant/restaurant';
import { setLocation } from '../core/state/app-state/app-state.actions';
import { setGroupOrder, setOrderTime } from '../core/state/local-app-state/local-app-state.actions';
import { StoreHandle } from '../core/state/root-state';
import { aGroupOrder } from '../core/testing/records';
import { dayjs } from '../core/time/dayjs';
import { SharedComponentService } from '../handoff/shared-component.service';
import { bacon, fillBag, smokedTroutBenedict } from '../handoff/testing/fill-bag';
import { FakeGuest } from '../handoff/testing/fake-guest';
import { ToastService } from '../shared/toasts/toast.service';
import { DeliverySearch } from './delivery/delivery-search';
import { FinderService } from './finder.service';

const marketStreet = 7001;
const foundryRow = 7002;
const orchardGate = 7003;
const lanternHill = 7004;
const riversideDepot = 7005;
const airportConcourse = 7007;
const statehouseRoad = 7006;
const oldMill = 7008;

/**
 * `breakfast` is 9:00 at UTC-5, so three hours later is 12:00 there. The fixed offset keeps the
 * wall-clock time independent of the machine that runs the tests.
 */
const noon = dayjs(breakfast).utcOffset(-5).add(3, 'hour');

describe('an order start', () => {
  const flows = setUpLocalPlatform();
  let guest: FakeGuest;

  beforeEach(() => (guest = new FakeGuest()));

  const finder = () => TestBed.inject(FinderService);
  // The busy screen sets this flag. A value that stays true after an order start would leave the
  // guest with a blocked page, so several tests check it on failing paths too.
  const isCovered = () => TestBed.inject(StoreHandle).getValue().localAppState.loading;
  const locations = () => TestBed.inject(CuvelLocationService);
  const find = async (id: number) => (await locations().location(id)) as Restaurant;
  // Goes through `basketAttempt`, which marks the start as coming from the finder. Without an
  // address it therefore requests pickup, unlike `startAtSelected`, which requests no handoff
  // mode.
  const start = async (id: number, productSlug?: string) =>
    finder().basketAttempt({ restaurants: [await find(id)], productSlug });
  const bag = () => flows.state.basket?.products.map(({ name }) => name);

  it('asks for the time, then opens the menu', async () => {
    expect(await start(marketStreet)).toBe('started');

    expect(guest.modals).toEqual(['Order Time']);
    expect(guest.address).toBe('/location/market-street/menu');
    expect(flows.state.basket?.vendorid).toBe(marketStreet);
    expect(isCovered()).toBe(false);
  });

  it('uses today’s hours for a restaurant that was chosen weeks ago', async () => {
    const restaurants = [await find(marketStreet)];
    // The restaurant was loaded before the clock moves, so the hours it carries are 14 days old.
    // Relying on them would make it look closed and add a second modal to the list below.
    flows.setTime(breakfast + 14 * 24 * 3_600_000);

    await finder().basketAttempt({ restaurants });

    expect(guest.modals).toEqual(['Order Time']);
  });

  it('succeeds at a restaurant that was closed when it was last loaded', async () => {
    const paused = Object.assign(new Restaurant({ id: marketStreet, slug: 'market-street' }), {
      supportsonlineordering: false,
    });
    // The state holds a copy that refuses online orders. `startAtSelected` refreshes the selected
    // restaurant before it tries it, so the outdated flag must not decide the outcome.
    TestBed.inject(StoreHandle).dispatch(setLocation(paused));

    expect(await finder().startAtSelected()).toBe('started');

    expect(flows.state.basket?.vendorid).toBe(marketStreet);
  });

  it('opens the finder with an error if the restaurant no longer exists', async () => {
    // No restaurant has the id 6999, so the refresh returns nothing. The service then opens the
    // finder first and adds the toast afterwards.
    TestBed.inject(StoreHandle).dispatch(setLocation(new Restaurant({ id: 6999 })));

    expect(await finder().startAtSelected()).toBe('stopped');

    expect(guest.address).toBe('/order/change');
    const [toast] = TestBed.inject(ToastService).toasts();
    expect(toast?.message).toContain('find that restaurant');
  });

  it('opens the requested product', async () => {
    await start(marketStreet, 'market-omelet');

    // The test passes only the product slug. The category segment comes from the redirect in the
    // state, which `openMenu` reads before clearing it.
    expect(guest.address).toBe('/location/market-street/menu/eggs-omelets/market-omelet');
  });

  it('stays on the page if the guest closes the modal', async () => {
    guest.answers = [false];

    expect(await start(marketStreet, 'market-omelet')).toBe('stopped');

    expect(guest.address).toBe('');
    expect(flows.state.productRedirect).toBeUndefined();
    expect(isCovered()).toBe(false);
  });

  it('runs only once for two taps', async () => {
    const restaurants = [await find(marketStreet)];
    // `map` makes both calls synchronously, so the second one arrives while the first is pending
    // and shares its promise. Awaiting the first call before making the second would start two
    // separate orders.
    const taps = () => [1, 2].map(() => finder().basketAttempt({ restaurants }));

    const requests = await flows.requestsOf(Promise.all(taps()));

    expect(requests.filter((request) => request === 'POST /olo/baskets/create')).toHaveLength(1);
    expect(guest.modals).toEqual(['Order Time']);
  });

  it('shows no busy screen over the modal if the guest taps again while it opens', async () => {
    const restaurants = [await find(marketStreet)];
    const covers: unknown[] = [];
    const windows = TestBed.inject(SharedComponentService);
    vi.spyOn(windows, 'showTimeModeSelection').mockImplementation(async () => {
      await Promise.resolve();
      // This tap joins the pending start, which is itself waiting for this modal to return.
      // Awaiting it here would make the two wait for each other forever, hence `void`.
      void finder().basketAttempt({ restaurants });
      // Read right after the second tap, while the modal counts as open. If joining a start showed
      // the busy screen again, this would record true.
      covers.push(isCovered());
      return true;
    });

    expect(await finder().basketAttempt({ restaurants })).toBe('started');

    expect(covers).toEqual([false]);
    expect(isCovered()).toBe(false);
  });

  it.each([
    { browse: true, windows: 1 },
    { browse: false, windows: 2 },
  ])(
    'at a restaurant that is closed today, skips the time if the guest only browses: $browse',
    async ({ browse, windows }) => {
      // The single reply goes to the notice that the restaurant is closed. True means browsing and
      // ends the questions after one modal; false leads on to the order time, which is accepted
      // because no reply is left.
      guest.answers = [browse];

      expect(await start(lanternHill)).toBe('started');

      expect(guest.modals[0]).toContain('This location is currently closed');
      expect(guest.modals).toHaveLength(windows);
      expect(guest.address).toBe('/location/lantern-hill/menu');
    },
  );

  it('moves the bag without products that the restaurant does not have', async () => {
    await fillBag(bacon, smokedTroutBenedict);

    expect(await start(foundryRow)).toBe('started');

    // The order matters: the bag moves before the handoff prompt runs, so the guest settles the
    // missing products before choosing a time at the new restaurant.
    expect(guest.modals).toEqual(['Unavailable Items: Smoked Trout Benedict', 'Order Time']);
    expect(flows.state.basket?.vendorid).toBe(foundryRow);
    expect(bag()).toEqual(['Bacon']);
  });

  it('leaves the bag unchanged if the guest keeps unavailable products', async () => {
    await fillBag(bacon, smokedTroutBenedict);
    // Refusing to drop the trout stops the start during the bag move, so the vendor and both
    // products must still be those of Market Street.
    guest.answers = [false];

    expect(await start(foundryRow)).toBe('stopped');

    expect(guest.address).toBe('/menu');
    expect(flows.state.basket?.vendorid).toBe(marketStreet);
    expect(bag()).toEqual(['Bacon', 'Smoked Trout Benedict']);
  });

  it('keeps the bag if the restaurant does not accept transfers and the guest cancels', async () => {
    await fillBag(bacon, smokedTroutBenedict);
    guest.answers = [false];

    expect(await start(oldMill)).toBe('stopped');

    expect(guest.modals).toEqual([expect.stringContaining('Your bag from Market Street')]);
    expect(bag()).toEqual(['Bacon', 'Smoked Trout Benedict']);

    // The one queued refusal was used by the first start, so this time the question is accepted.
    // The old bag is replaced by an empty one at the new restaurant instead of being transferred.
    expect(await start(oldMill)).toBe('started');
    expect(flows.state.basket).toMatchObject({ vendorid: oldMill, products: [] });
  });

  it('opens no modal once the guest has left the page', async () => {
    const started = finder().basketAttempt({ restaurants: [await find(marketStreet)] });
    // The guest leaves while the start is still pending. The page check is repeated before and
    // after the bag move, so the start ends before the handoff prompt can open anything.
    guest.goElsewhere();

    expect(await started).toBe('stopped');

    expect(guest.modals).toEqual([]);
    expect(isCovered()).toBe(false);
  });

  it('keeps curbside at a restaurant that has no other pickup', async () => {
    await start(orchardGate);
    // The second start requests pickup again for a bag that is already curbside. It must not
    // switch the bag to a mode this restaurant lacks.
    await start(orchardGate);

    expect(flows.state.basket?.deliverymode).toBe('curbside');
  });

  it('tells the guest if the new restaurant has no curbside pickup', async () => {
    await fillBag(bacon);
    await flows.actions.makeCurbside();

    await start(foundryRow);

    expect(guest.modals).toEqual([expect.stringContaining('Please come in'), 'Order Time']);
  });

  it('in a group order asks for neither handoff mode nor time', async () => {
    await fillBag(bacon, smokedTroutBenedict);
    await flows.actions.makeCurbside();
    await flows.actions.setTimeWanted(noon);
    const groupOrder = aGroupOrder({ basket: flows.state.basket });
    TestBed.inject(StoreHandle).dispatch(setGroupOrder(groupOrder));

    expect(await start(marketStreet)).toBe('started');
    // Even a direct switch to pickup has no effect while the group order is set, so the bag stays
    // curbside with its advance time.
    await flows.actions.makePickup();

    expect(guest.modals).toEqual([]);
    expect(flows.state.basket).toMatchObject({ deliverymode: 'curbside', timemode: 'advance' });
  });

  it('shows why a restaurant rejects the order, and keeps the bag', async () => {
    await fillBag(bacon);
    // The platform's message contains markup. The modal text expected below has the tags removed
    // and the ampersand escaped, so "Full & <b>hot</b>." arrives as "Full &amp; hot."
    flows.refuse('POST /olo/baskets/*/transfer', 400, { message: '<p>Full & <b>hot</b>.</p>' });
    guest.answers = [false];

    expect(await start(foundryRow)).toBe('stopped');
    expect(await start(riversideDepot)).toBe('stopped');

    expect(guest.modals).toEqual([
      expect.stringContaining('Start a New Bag?: Full &amp; hot.<br>'),
      expect.stringContaining('Online ordering is unavailable at this time.'),
    ]);
    expect(bag()).toEqual(['Bacon']);
    expect(isCovered()).toBe(false);
  });

  it('opens an external ordering page only if its URL is a web address', async () => {
    TestBed.inject(ENVIRONMENT).isMobileApp = true;
    const open = vi.spyOn(window, 'open').mockReturnValue(null);
    const airport = await find(airportConcourse);
    const order = () => finder().basketAttempt({ restaurants: [airport] });

    expect(await order()).toBe('stopped');
    expect(open).toHaveBeenCalledExactlyOnceWith(airport.cuvel!.redirect, '_self');

    // Changes the same object that the next order uses. The call count must stay at one, which
    // shows that the second start stopped without opening a page.
    airport.cuvel!.redirect = 'javascript:alert(1)';
    expect(await order()).toBe('stopped');
    expect(open).toHaveBeenCalledOnce();
    expect(isCovered()).toBe(false);
  });

  describe('with a time chosen earlier', () => {
    // Stores the time in the app's state only. The bag on the platform keeps its own time until
    // `setTimeWanted` or an order start changes it.
    const choose = (time: typeof noon) => TestBed.inject(StoreHandle).dispatch(setOrderTime(time));

    it('does not ask again if the restaurant is open at that time', async () => {
      await fillBag(bacon);
      choose(noon);

      await start(foundryRow);

      expect(guest.modals).toEqual([]);
      // Nothing had to be asked and the bag already holds a product, so the prompt's answer is
      // "bag" and the guest lands there instead of on the menu.
      expect(guest.address).toBe('/order/my-bag');
      expect(flows.state.basket?.timewanted?.valueOf()).toBe(noon.valueOf());
    });

    // The offsets count from 9:00. Minus one gives 8:00, which is already over; plus three gives
    // noon, which is still ahead but was chosen without a bag, so it must not carry into the next
    // order.
    it.each([
      { reason: 'that time has passed', hours: -1, order: [bacon] },
      { reason: 'the next order begins', hours: 3, order: [] },
    ])('asks again when $reason', async ({ hours, order }) => {
      if (order.length) await fillBag(...order);
      choose(dayjs(breakfast).add(hours, 'hour'));

      await start(foundryRow);

      expect(guest.modals).toEqual(['Order Time']);
    });

    it('asks again for a new bag', async () => {
      await fillBag(bacon);
      choose(noon);
      // Clearing the basket must also end the validity of the chosen noon. Otherwise the second
      // bag would silently inherit a time picked for the first.
      flows.actions.clearBasket();
      await fillBag(bacon);

      await start(foundryRow);

      expect(guest.modals).toEqual(['Order Time']);
      expect(flows.state.basket?.inASAPMode()).toBe(true);
    });

    it('tells a guest who only browses that the restaurant is closed at that time', async () => {
      await fillBag(bacon);
      const tomorrow = dayjs(breakfast).utcOffset(-5).add(1, 'day').hour(7).minute(15);
      await flows.actions.setTimeWanted(tomorrow);
      choose(tomorrow);

      expect(await start(lanternHill)).toBe('started');

      expect(guest.modals).toEqual([
        expect.stringMatching(/^Heads Up: .*Your order is now set for ASAP\.$/),
        expect.stringContaining('This location is currently closed'),
      ]);
      expect(flows.state.basket).toMatchObject({ vendorid: lanternHill, timemode: 'asap' });
    });

    it('changes a bag whose time has passed to ASAP', async () => {
      await fillBag(bacon);
      await flows.actions.setTimeWanted(dayjs(breakfast).utcOffset(-5).add(1, 'hour'));
      // The bag was set for 10:00 and the clock now shows 11:00, so its time lies an hour in the
      // past when it moves.
      flows.setTime(breakfast + 2 * 3_600_000);

      expect(await start(foundryRow)).toBe('started');

      expect(flows.state.basket?.inASAPMode()).toBe(true);
    });
  });

  describe('in builds with other settings', () => {
    const use = (settings: Partial<Environment>) =>
      Object.assign(TestBed.inject(ENVIRONMENT), settings);

    // The two settings act in opposite places. Without `alwaysRequireTimeSelection` only the
    // finder asks, and with `timeSelectionAtCheckout` only the menu does, unless the handoff
    // question is bypassed as well.
    it.each<{ settings: Partial<Environment>; from: 'finder' | 'menu'; asks: number }>([
      { settings: { alwaysRequireTimeSelection: false }, from: 'menu', asks: 0 },
      { settings: { alwaysRequireTimeSelection: false }, from: 'finder', asks: 1 },
      { settings: { timeSelectionAtCheckout: true }, from: 'menu', asks: 1 },
      { settings: { timeSelectionAtCheckout: true }, from: 'finder', asks: 0 },
      {
        settings: { timeSelectionAtCheckout: true, bypassHandoffModeSelection: true },
        from: 'menu',
        asks: 0,
      },
    ])('from the $from, asks for the time $asks times with $settings', async (row) => {
      use(row.settings);
      // `startAtSelected` needs a selected restaurant. The finder rows pass theirs directly, but
      // share this step so that both begin from the same state.
      await flows.actions.setLocation(marketStreet);

      await (row.from === 'finder' ? start(marketStreet) : finder().startAtSelected());

      expect(guest.modals).toHaveLength(row.asks);
      expect(guest.address).toBe('/location/market-street/menu');
    });

    it('from the menu asks for the time if the last order from the finder did', async () => {
      use({ alwaysRequireTimeSelection: false });
      // Started from the menu alone, this setting asks for no time, as the table above shows. The
      // earlier start from the finder is what makes the second modal appear.
      await start(marketStreet);
      await finder().startAtSelected();

      expect(guest.modals).toEqual(['Order Time', 'Order Time']);
    });

    it('asks for the time if the restaurant is closed', async () => {
      use({ alwaysRequireTimeSelection: false });
      await flows.actions.setLocation(lanternHill);
      guest.answers = [false, true];
      await finder().startAtSelected();
      expect(guest.modals).toEqual([expect.stringContaining('currently closed'), 'Order Time']);
    });
  });

  describe('for a delivery', () => {
    beforeEach(() => {
      const environment = TestBed.inject(ENVIRONMENT);
      // Address searches use their own base URL. Pointing it at a route of the local platform lets
      // `geocodeSearch` answer without the real Radar service.
      environment.radarBaseUrl = environment.apiBaseUrl.replace('/api', '/outside/radar');
    });
    const place = async (text: string) =>
      (await firstValueFrom(locations().geocodeSearch(text)))[0]!;

    it('tries the next restaurant until one delivers to the address', async () => {
      expect(await finder().deliverTo(await place('8 Ferry Lane'))).toBe('started');

      expect(flows.state.basket).toMatchObject({
        vendorid: 7006,
        deliverymode: 'dispatch',
        deliveryaddress: { streetaddress: '8 Ferry Lane', zipcode: '60993' },
      });
      // Several restaurants may be tried with the same address, yet the guest's list must gain
      // just one entry.
      expect(flows.state.addressesGuest).toHaveLength(1);
    });

    it('goes to the apartment that the guest typed', async () => {
      const home = await place('12 Tailor St Apt 4');
      expect(home.address).toBe('12 Tailor St, #4, Quillhaven, IL, 60991');

      await finder().deliverTo(home);

      expect(flows.state.basket?.deliveryaddress).toMatchObject({
        streetaddress: '12 Tailor St',
        building: '#4',
      });
    });

    it('accepts a saved address with a ZIP+4 code, and shows an unknown address as an error', async () => {
      const town = { city: 'Quillhaven', state: 'IL', zipcode: '60991-1234' };
      const saved = { ...town, streetaddress: '12 Tailor St' };
      // The saved code is "60991-1234" while the place found has "60991", so the four extra digits
      // must not prevent a match.
      expect(await finder().deliverTo(new UserDeliveryAddress(saved))).toBe('started');
      guest.modals.length = 0;

      const unknown = new UserDeliveryAddress({ ...saved, streetaddress: '1 Nowhere Rd' });
      // The coordinate lookup fails before any restaurant is searched for. The error reaches
      // `joinPendingStart`, which shows it as an alert and resolves to "stopped" instead of
      // rejecting.
      expect(await finder().deliverTo(unknown)).toBe('stopped');
      expect(guest.modals).toEqual([expect.stringContaining("We can't find 1 Nowhere Rd, Quill")]);
    });

    it('tries no other restaurant if the connection was lost', async () => {
      // A connection error is rethrown from the loop instead of being collected, because the next
      // restaurant would meet it too. One alert is expected, not "undeliverable".
      flows.loseAnswer('POST /olo/baskets/create');

      expect(await finder().deliverTo(await place('12 Tailor St'))).toBe('stopped');

      expect(guest.modals).toEqual([expect.stringContaining('check your connection')]);
      expect(flows.state.basket).toBeUndefined();
    });

    it('can be tried again if the only restaurant that delivers there has a problem', async () => {
      const restaurants = [await find(statehouseRoad), await find(marketStreet)];
      const geocode = await place('8 Ferry Lane');
      const address = TestBed.inject(DeliverySearch).toAddress(geocode);
      const attempt = () => finder().basketAttempt({ restaurants, address });
      // Statehouse Road fails with a 503, which is no rejection, while Market Street rejects the
      // address. The service reports the first failure that is no rejection, so the guest hears of
      // a temporary problem rather than "undeliverable".
      flows.refuse('PUT /olo/baskets/*/dispatchaddress', 503);

      expect(await attempt()).toBe('stopped');
      expect(guest.modals).toEqual([expect.stringContaining('Please try again.')]);
      expect(await attempt()).toBe('started');
    });

    it('tries restaurants that deliver now, then those that open later today', async () => {
      const home = await place('12 Tailor St');
      const inTurn = async (hour: number) => {
        // Turns an hour of the day into a clock time: 18 gives breakfast plus nine hours. By then
        // Statehouse Road moves from last to first, and the other two keep their order behind it.
        flows.setTime(breakfast + (hour - 9) * 3_600_000);
        const restaurants = await TestBed.inject(DeliverySearch).findRestaurantsNear(home);
        return restaurants.map(({ id }) => id);
      };
      expect(await inTurn(9)).toEqual([marketStreet, foundryRow, statehouseRoad]);
      expect(await inTurn(18)).toEqual([statehouseRoad, marketStreet, foundryRow]);
    });

    it.each([
      { hour: 9, asks: [] },
      { hour: 12, asks: ['Order Time'] },
    ])('if deliveries start at $hour:00, ASAP opens the modals $asks', async ({ hour, asks }) => {
      await fillBag(bacon);
      TestBed.inject(StoreHandle).dispatch(setOrderTime('ASAP'));
      const restaurant = await find(marketStreet);
      for (const range of restaurant.getHours('dispatch')!.ranges) {
        // Day.js values are immutable, so the changed start has to be assigned back. A start at
        // 9:00 equals the current time and allows ASAP; 12:00 leaves a gap of three hours, so the
        // time is asked.
        range.start = range.start.hour(hour);
      }
      vi.spyOn(locations(), 'search').mockResolvedValue([restaurant]);

      expect(await finder().deliverTo(await place('12 Tailor St'))).toBe('started');

      expect(guest.modals).toEqual(asks);
    });

    it('asks only once whether to replace a bag that cannot move', async () => {
      await finder().basketAttempt({ restaurants: [await find(oldMill)] });
      await flows.actions.addToBasket([new BasketProduct({ productid: 70081701, quantity: 1 })]);
      guest.modals.length = 0;

      // The loop remembers the first restaurant that the bag cannot move to and goes on trying.
      // The question comes once, after the loop, and the order continues at that remembered
      // restaurant.
      expect(await finder().deliverTo(await place('8 Ferry Lane'))).toBe('started');

      expect(guest.modals).toEqual([expect.stringContaining('Start a New Bag?'), 'Order Time']);
      expect(flows.state.basket?.vendorid).toBe(statehouseRoad);
    });

    it('asks whether to replace the bag if every restaurant rejects its products', async () => {
      await fillBag(bacon);
      flows.refuse('POST /olo/baskets/*/transfer', 400, { message: 'Bacon is unavailable.' });
      guest.answers = [false];

      expect(await finder().deliverTo(await place('8 Ferry Lane'))).toBe('stopped');

      expect(guest.modals).toEqual([expect.stringContaining('Start a New Bag?: Bacon is')]);
      expect(bag()).toEqual(['Bacon']);
    });

    it.each(['pickup', 'dispatch'])(
      'leaves a bag for %s unchanged if no restaurant delivers',
      async (mode) => {
        await fillBag(bacon, smokedTroutBenedict);
        await flows.actions.setTimeWanted(noon);
        const home = new DeliveryAddress({ streetaddress: '12 Tailor St', zipcode: '60991' });
        if (mode === 'dispatch') await flows.actions.makeDispatch(home);
        // Reduces the bag to plain values before and after the start. The address becomes its
        // street and the time a string, so the comparison does not depend on object identity.
        const terms = () => {
          const { vendorid, deliverymode, deliveryaddress, timewanted } = flows.state.basket!;
          return [vendorid, deliverymode, deliveryaddress?.streetaddress, timewanted?.format()];
        };
        const before = terms();

        expect(await finder().deliverTo(await place('3 Mill Race'))).toBe('undeliverable');

        expect(terms()).toEqual(before);
        // Confirms that the preparation took effect. Without it, a bag that never became a
        // delivery would still equal itself and the "dispatch" row would prove nothing.
        expect(before.slice(0, 2)).toEqual([marketStreet, mode]);
        expect(bag()).toEqual(['Bacon', 'Smoked Trout Benedict']);
        expect(guest.modals).toEqual([]);
      },
    );

    it('tells the guest if the bag has expired', async () => {
      await fillBag(bacon);
      flows.setTime(breakfast + 30 * 24 * 3_600_000);

      expect(await finder().deliverTo(await place('12 Tailor St'))).toBe('stopped');

      expect(guest.modals).toEqual(['Heads Up: Your bag has expired.']);
      expect(flows.state.basket).toBeUndefined();
    });

    it.each([
      { search: 'is slow', status: 200 },
      { search: 'fails', status: 500 },
    ])('stops if the search for restaurants $search and the guest leaves', async ({ status }) => {
      const address = await place('12 Tailor St');
      if (status !== 200) {
        vi.spyOn(locations(), 'search').mockRejectedValueOnce(new HttpErrorResponse({ status }));
      }
      const started = finder().deliverTo(address);
      // Runs before the search answers, in both rows. `deliverTo` creates its page check before
      // searching and hands it on; a check created after the search would take the new page for
      // the right one. A failed search then counts as no restaurants, so no alert opens either.
      guest.goElsewhere();

      expect(await started).toBe('stopped');

      expect(guest.modals).toEqual([]);
      expect(flows.state.basket).toBeUndefined();
    });

    it('creates no bag if no restaurant delivers', async () => {
      expect(await finder().deliverTo(await place('3 Mill Race'))).toBe('undeliverable');

      expect(flows.state.basket).toBeUndefined();
      // A rejected attempt must not leave its restaurant selected, or the app would show a choice
      // the guest never made.
      expect(flows.state.selectedLocation).toBeUndefined();
      expect(isCovered()).toBe(false);
    });

    it('shows the minimum order, and that delivery is unavailable, in builds that do so', async () => {
      const environment = TestBed.inject(ENVIRONMENT);
      // The third setting keeps the order time modal out of the list, so the two notices under
      // test stand alone.
      Object.assign(environment, {
        displayMinimumOrderConfirmation: true,
        displayDeliveryUnavailableModal: true,
        timeSelectionAtCheckout: true,
      });
      // Replaces one search only. The first delivery gets Foundry Row with its minimum of 15, and
      // the second uses the platform's own search, which leads to "undeliverable".
      vi.spyOn(locations(), 'search').mockResolvedValueOnce([await find(foundryRow)]);

      await finder().deliverTo(await place('12 Tailor St'));
      await finder().deliverTo(await place('3 Mill Race'));

      expect(guest.modals).toEqual([
        expect.stringMatching(/^Heads Up: .*15/),
        expect.stringContaining('Delivery Unavailable'),
      ]);
    });

    it.each([
      { zipcode: '60991 ', outcome: 'started', door: ['Apt 5', 'Ring twice'] },
      { zipcode: '', outcome: 'undeliverable', door: [undefined, undefined] },
    ])(
      'a saved address with the ZIP code "$zipcode" keeps its fields and is $outcome',
      async ({ zipcode, outcome, door }) => {
        const saved = new UserDeliveryAddress({
          id: 31,
          building: 'Apt 5',
          streetaddress: '12 Tailor St',
          city: 'Quillhaven',
          state: 'IL',
          zipcode,
          specialinstructions: 'Ring twice',
        });

        // The place must be fetched before the spy is installed, because `place` calls
        // `geocodeSearch` itself. Afterwards each lookup returns this same hit, so the ZIP code of
        // the saved address is what differs between the rows.
        const hits = of([await place('12 Tailor St')]);
        vi.spyOn(locations(), 'geocodeSearch').mockReturnValue(hits);

        expect(await finder().deliverTo(saved)).toBe(outcome);

        // The undeliverable row creates no bag. The empty fallback object lets the destructuring
        // give two undefined values instead of throwing.
        const { building, specialinstructions } = flows.state.basket?.deliveryaddress ?? {};
        expect([building, specialinstructions]).toEqual(door);
      },
    );
  });
});
