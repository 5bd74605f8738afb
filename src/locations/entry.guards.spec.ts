/*
 * Runs the guards in a real router whose pages are empty, and judges them by the final URL and by
 * a log of questions and order starts. The confirmation modal and the finder service are replaced
 * by stubs that write to this log, and the modal stub replies with `answer`. Tests therefore set
 * `answer` before they navigate. The first address passed to `visit()` is the first page of a
 * visit, where guards behave differently, so many tests begin at `/home` to get past that case.
 */
import { Location } from '@angular/common';
import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideRouter, Router } from '@angular/router';
import { setUpLocalPlatform } from '../api/store-actions/testing/set-up-local-platform';
import { signInAs } from '../api/testing/set-up-api';
import { Restaurant } from '../core/restaurant/restaurant';
import { setLocation, setMenu } from '../core/state/app-state/app-state.actions';
import { StoreHandle } from '../core/state/root-state';
import { translate } from '../core/texts/translate';
import { User } from '../core/user/user';
import { BasketGuard } from '../shared/guards/basket.guards';
import type { ConfirmationChoice } from './confirm-location/confirm-location-modal.component';
import { LocationEntryGuard, OrderEntryGuard, ProductLinkGuard } from './entry.guards';
import { FinderService, OrderAttempt } from './finder.service';
import { ConfirmLocationOptions, SharedLocationService } from './shared-location.service';

@Component({ template: '' })
class PageComponent {}

const dana = new User({ favouriteLocationExtrefs: '101' });

describe('the entry guards', () => {
  const flows = setUpLocalPlatform();
  /** The questions and order starts so far. */
  let events: string[];
  // Undefined stands for a modal that was dismissed without a choice.
  let answer: ConfirmationChoice | undefined;
  /** Whether a modal that is still loading should open. */
  let isWanted: (() => boolean) | undefined;

  beforeEach(() => {
    events = [];
    answer = undefined;
    const ask = async (
      { okButtonText, selectedLocation }: ConfirmLocationOptions,
      opening: { isWanted?: () => boolean },
    ) => {
      // Kept so that tests can ask later, after more navigation or a selection, whether the
      // question would still open.
      isWanted = opening.isWanted;
      events.push(`${translate(okButtonText)} at ${selectedLocation.name}?`);
      return answer;
    };
    const begin = async ({ modeSelection }: OrderAttempt) =>
      events.push(`order, ${modeSelection?.currentMode}`);
    const page = { component: PageComponent };
    // The router takes the first route that matches, so `order/menu` and `order/my-bag` must
    // precede `order/:product`, and `**` must be last.
    TestBed.configureTestingModule({
      providers: [
        { provide: SharedLocationService, useValue: { showConfirmLocationModal: ask } },
        { provide: FinderService, useValue: { startAtSelected: begin } },
        provideRouter([
          { path: 'order', pathMatch: 'full', canActivate: [OrderEntryGuard], ...page },
          { path: 'location', pathMatch: 'full', canActivate: [LocationEntryGuard], ...page },
          { path: 'location/:slug/menu/:category', canActivate: [LocationEntryGuard], ...page },
          { path: 'order/menu', ...page },
          { path: 'order/my-bag', canActivate: [BasketGuard], ...page },
          { path: 'order/:product', canActivate: [ProductLinkGuard], ...page },
          { path: '**', ...page },
        ]),
      ],
    });
  });

  // Waits for each navigation before the next, and returns where the router ended up, which
  // differs from the last address if a guard refused or redirected.
  async function visit(...addresses: string[]): Promise<string> {
    const router = TestBed.inject(Router);
    for (const address of addresses) await router.navigateByUrl(address);
    return router.url;
  }
  // Guards start orders and questions without waiting for them, so the log may fill after
  // navigation has ended. Comparing the whole list also catches a second event.
  const eventually = (event: string) => vi.waitFor(() => expect(events).toEqual([event]));

  it('open the finder for signed-out guests without a question', async () => {
    expect(await visit('/home', '/location', '/order')).toBe('/order');
    expect(events).toEqual([]);
  });

  it('open the menu of a started order', async () => {
    await flows.actions.createBasket(7001);

    expect(await visit('/order')).toBe('/order/menu');
    // A product slug leads to its category and the product, a category slug to the category alone,
    // and an unknown slug to the menu itself.
    expect(await visit('/order/market-omelet')).toBe(
      '/location/market-street/menu/eggs-omelets/market-omelet',
    );
    expect(await visit('/order/benedicts')).toBe('/location/market-street/menu/benedicts');
    expect(await visit('/order/unheard-of')).toBe('/location/market-street/menu');

    // After a restart, the menu has to load first.
    flows.state.basket!.restaurant!.menu = null;
    TestBed.inject(StoreHandle).dispatch(setMenu());
    expect(await visit('/order/benedicts')).toBe('/location/market-street/menu/benedicts');
  });

  it('start the order at the restaurant whose menu the guest has read', async () => {
    await flows.actions.setLocation(7002);

    // The guard returns false beyond the first page, so the guest stays at `/home` while the order
    // starts.
    expect(await visit('/home', '/order')).toBe('/home');
    await eventually('order, time');
  });

  it.each([
    { what: 'the finder', redirect: null, page: '/order', begun: [] },
    {
      what: 'its own site',
      redirect: 'https://depot.example',
      page: '/home',
      begun: ['order, time'],
    },
  ])('open $what if the restaurant takes no online orders', async ({ redirect, page, begun }) => {
    // Without a redirect, the guard goes on to `confirmFavorite()`, which opens the page because a
    // restaurant is already selected. With one, `startOrder()` runs and the guest stays at
    // `/home`.
    await flows.actions.setLocation(7002);
    Object.assign(flows.state.selectedLocation!, {
      supportsonlineordering: false,
      cuvel: { redirect },
    });

    expect(await visit('/home', '/order')).toBe(page);
    await vi.waitFor(() => expect(events).toEqual(begun));
    expect(flows.state.selectedLocation?.id).toBe(7002);
  });

  it('offer no order at a favorite restaurant that takes none online', async () => {
    signInAs(new User({ favouriteLocationExtrefs: '105' }));
    expect(await visit('/home', '/order')).toBe('/order');
    expect(events).toEqual([]);
  });

  it.each(['/order', '/order/market-omelet'])(
    'open the finder when the guest goes back to %s',
    async (page) => {
      // `navigateByUrl()` alone doesn't make the router listen to the browser's history, so
      // `back()` would go unnoticed.
      TestBed.inject(Router).setUpLocationChangeListener();
      await visit('/home', page);
      // The bag is created after the first visit to the page. Without the check for a step back,
      // the guards would now redirect to the menu.
      await flows.actions.createBasket(7001);
      await visit('/location/market-street/menu/sides');

      TestBed.inject(Location).back();

      await vi.waitFor(() => expect(TestBed.inject(Router).url).toBe(page));
      expect(events).toEqual([]);
    },
  );

  it('open the first page of a visit although an order is starting', async () => {
    await flows.actions.setLocation(7002);

    // The same selection as after `/home`, but a first page has no previous page to stay on, so it
    // has to open.
    expect(await visit('/order')).toBe('/order');
    await eventually('order, time');
  });

  it('open the menu if the bag expired during sign-in', async () => {
    await flows.actions.setLocation(7002);

    await visit('/home');
    // The mark by which `isFirstPage()` recognizes a return from sign-in, even though `/home` came
    // before.
    const info = { isRedirected: true };
    await TestBed.inject(Router).navigateByUrl('/order/my-bag', { info });
    expect(TestBed.inject(Router).url).toBe('/menu');
  });

  describe('for a user with a favorite restaurant', () => {
    beforeEach(() => signInAs(dana));

    it('ask to confirm it on top of the first page of a visit', async () => {
      // On a first page, the handler for "change" is removed because the finder is already open
      // below the question, so the URL must stay the same.
      answer = 'change';
      expect(await visit('/order')).toBe('/order');
      await eventually('Start a Pickup Order at Market Street?');
      expect(TestBed.inject(Router).url).toBe('/order');
    });

    it('keep a page of that restaurant’s menu open', async () => {
      // `openMenu()` does nothing when the URL is already on this restaurant's menu; otherwise the
      // guest would be thrown back from the sides to `/menu`.
      answer = 'ok';
      await visit('/location/market-street/menu/sides');
      await eventually('Browse Menu at Market Street?');
      expect(TestBed.inject(Router).url).toBe('/location/market-street/menu/sides');
    });

    it.each([
      {
        reason: 'the guest has chosen another restaurant',
        from: '/location',
        isAsked: false,
      },
      {
        reason: 'the page has selected its own restaurant',
        from: '/location/foundry-row/menu/sides',
        isAsked: true,
      },
    ])('ask to confirm it although $reason: $isAsked', async ({ from, isAsked }) => {
      await visit(from);
      // The slug matches the menu page of the second case. There, a selection without a filled bag
      // doesn't count as a choice, whereas at `/location` any selection does.
      const chosen = new Restaurant({ id: 7002, slug: 'foundry-row' });
      TestBed.inject(StoreHandle).dispatch(setLocation(chosen));
      await eventually('Browse Menu at Market Street?');
      expect(isWanted?.()).toBe(isAsked);
    });

    it.each(['/', '/home'])(
      'don’t ask if the guest opens another page first, starting at %s',
      async (start) => {
        // Starting at `/` leaves `/location` as the first page, and starting at `/home` makes it a
        // later one, so both ways of asking are covered.
        await visit(...(start === '/' ? [] : [start]), '/location');
        await eventually('Browse Menu at Market Street?');
        expect(isWanted?.()).toBe(true);

        // Not awaited yet, because the question must be dropped as soon as the navigation begins,
        // not just when it ends.
        const goingOn = visit('/order/menu');
        expect(isWanted?.()).toBe(false);
        await goingOn;
        expect(isWanted?.()).toBe(false);
      },
    );

    // The last case has no handler to call, so the guest remains on the page they came from.
    it.each([
      { from: '/location', choice: 'ok', address: '/menu' },
      { from: '/location', choice: 'change', address: '/location/change' },
      { from: '/order', choice: 'change', address: '/order/change' },
      { from: '/order', choice: 'cancel', address: '/order/actions/delivery' },
      { from: '/order', choice: undefined, address: '/home' },
    ] as const)('after "$choice" at $from, lead to $address', async ({ from, choice, address }) => {
      answer = choice;
      await visit('/home', from);
      await vi.waitFor(() => expect(TestBed.inject(Router).url).toBe(address));
      expect(events).toHaveLength(1);
    });

    it('open the finder if that restaurant cannot be loaded', async () => {
      // The failed request is logged and treated as having no favorite, so the guard lets the page
      // open.
      flows.refuse('GET /stores/by-id-ref-or-slug/101', 500);

      expect(await visit('/home', '/order')).toBe('/order');
      expect(events).toEqual([]);
    });
  });
});
