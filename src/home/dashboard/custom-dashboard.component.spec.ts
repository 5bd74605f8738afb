import { TestBed } from '@angular/core/testing';
import { ActivatedRoute, provideRouter, Router } from '@angular/router';
import { of } from 'rxjs';
import {
  breakfast,
  setUpLocalPlatform,
} from '../../api/store-actions/testing/set-up-local-platform';
import { signInDana } from '../../api/testing/local-platform';
import { waitForRequests } from '../../api/testing/wait-for-requests';
import { BasketProduct } from '../../core/basket/basket-product';
import { LastSessionOrder } from '../../core/order/last-session-order';
import { Order } from '../../core/order/order';
import { Restaurant } from '../../core/restaurant/restaurant';
import { setLastSessionOrder } from '../../core/state/app-state/app-state.actions';
import {
  setCmsOptions,
  setWaitlistDetails,
} from '../../core/state/local-app-state/local-app-state.actions';
import { StoreHandle } from '../../core/state/root-state';
import { openScreen } from '../../shared/testing/open-screen';
import { ToastService } from '../../shared/toasts/toast.service';
import { WaitlistService } from '../../waitlist/waitlist.service';
import { CustomDashboardComponent } from './custom-dashboard.component';

const marketStreet = 7001;
const foundryRow = 7002;
const seasons = 'GET /content/type/MornvaleContentDashboardHeroCarouselAndCountdownTimer/*/*';

describe('the home page', () => {
  const flows = setUpLocalPlatform();

  let queryParams: Record<string, string>;

  beforeEach(async () => {
    queryParams = {};
    vi.stubGlobal(
      'IntersectionObserver',
      class {
        observe() {}
        unobserve() {}
        disconnect() {}
      },
    );
    const route = { queryParams: of(queryParams), fragment: of(null) };
    TestBed.configureTestingModule({
      imports: [CustomDashboardComponent],
      providers: [
        provideRouter([{ path: '**', children: [] }]),
        { provide: ActivatedRoute, useValue: route },
      ],
    });
    // The page has deferred blocks.
    await TestBed.compileComponents();
  });

  afterEach(() => vi.unstubAllGlobals());

  const open = () => openScreen(CustomDashboardComponent);
  const events = () => TestBed.inject(StoreHandle).getValue().eventState;

  it('shows signed-out guests the season and an order button, and reports the page', async () => {
    TestBed.inject(StoreHandle).dispatch(
      setCmsOptions([{ name: 'DashboardDefaultMenuLocation', value: marketStreet }]),
    );
    const page = await open();
    expect(page.find('Order Now')).toBeDefined();

    await vi.waitFor(() => expect(page.text()).toContain('Maple Squash Hash'));

    expect(page.text()).toContain('Harvest menu ends in:09 days');
    expect(page.text()).toContain('Brighten your day');
    // Showing a restaurant doesn't select it.
    expect(flows.state.selectedLocation ?? flows.state.selectedMenu).toBeUndefined();
    expect(events().pageViewed?.title).toBe('Mornvale Ordering Guest Dashboard');
    expect(events().productImpressions?.[0]).toMatchObject({
      list: 'Homepage Featured Carousel',
      position: 0,
    });
  });

  it('shows another restaurant’s season even if the old content arrives later', async () => {
    await flows.actions.setLocation(marketStreet);
    flows.delay('GET /content/type/*/seasonalHeroAPIReferenceId/harvest', 300);
    const page = await open();
    await vi.waitFor(() => expect(page.text()).toContain('Harvest menu ends in'));

    await flows.actions.setLocation(foundryRow);
    await vi.waitFor(() => expect(page.text()).toContain('A first taste of harvest'));
    await waitForRequests();

    expect(page.text()).toContain('A first taste of harvest');
    expect(page.text()).not.toContain('ends in');
  });

  it('selects the bag’s restaurant again after the guest looked at another menu', async () => {
    const bacon = new BasketProduct({ productid: 70011701, quantity: 1 });
    await flows.actions.addToBasket([bacon], new Restaurant({ id: marketStreet }));
    await flows.actions.setLocation(foundryRow);
    const page = await open();

    await vi.waitFor(() => expect(flows.state.selectedLocation?.id).toBe(marketStreet));
    await vi.waitFor(() => expect(page.text()).toContain('Harvest menu ends in'));
  });

  it('shows the current season and offers when the guest returns to the app', async () => {
    await signInDana();
    await flows.actions.setLocation(marketStreet);
    const page = await open();
    await vi.waitFor(() => expect(page.text()).toContain('Harvest menu ends in'));
    await vi.waitFor(() => expect(page.text()).toContain('Happy Birthday!'));

    flows.setTime(breakfast + 11 * 24 * 3_600_000);
    // The platform would move the season to the new time.
    flows.refuse(seasons, 500);
    flows.answer('GET /sparkfly/offers', {});
    document.dispatchEvent(new Event('visibilitychange'));
    await vi.waitFor(() => expect(page.text()).toContain("You don't have special offers"));
    await waitForRequests();
    expect(page.text()).not.toContain('Harvest menu ends in');
  });

  it('shows default images if its content fails to load, and retries at the next visit', async () => {
    flows.refuse(seasons, 500);
    const page = await open();
    const pictures = () => [...page.element.querySelectorAll('app-hero-slide img')];
    await vi.waitFor(() => expect(pictures()).toHaveLength(2));
    expect(page.find('Browse Menu')).toBeDefined();

    await page.leave();
    await page.comeBack();
    await vi.waitFor(() => expect(page.text()).toContain('The harvest is in'));
  });

  it('refreshes the waitlist party whenever the guest returns', async () => {
    const page = await open();
    await page.leave();
    const party = { id: 'pa-gone', status: 'WAITING' as const, party_size: 2, firstName: 'Eva' };
    TestBed.inject(StoreHandle).dispatch(setWaitlistDetails(party));
    await vi.waitFor(() => expect(page.text()).toContain("You're on the waitlist, Eva!"));

    await page.comeBack();
    await vi.waitFor(() => expect(page.text()).not.toContain("You're on the waitlist"));
  });

  it.each([
    { what: 'the same order', order: 'or-1', url: '/home', scrolls: 0 },
    { what: 'a new order', order: 'or-2', url: '/home', scrolls: 1 },
    {
      what: 'a new order, by a link to the offers',
      order: 'or-2',
      url: '/home#offersSection',
      scrolls: 0,
    },
  ])('returning with $what scrolls up $scrolls times', async (next) => {
    const { dispatch } = TestBed.inject(StoreHandle);
    const placeOrder = (id: string) => {
      const orderResponse = new Order({ id, status: 'In Progress' });
      dispatch(setLastSessionOrder(new LastSessionOrder({ orderResponse })));
    };
    placeOrder('or-1');
    const page = await open();
    dispatch(setWaitlistDetails({ id: 'pa-1', status: 'WAITING', party_size: 2 }));
    const scrollToTop = vi.fn(async () => undefined);
    Object.assign(page.element.querySelector('ion-content')!, { scrollToTop });
    await page.leave();
    dispatch(setWaitlistDetails());
    placeOrder(next.order);
    await TestBed.inject(Router).navigateByUrl(next.url);
    page.element.dispatchEvent(new Event('ionViewWillEnter'));
    expect(scrollToTop).toHaveBeenCalledTimes(next.scrolls);
  });

  it('shows users their offers, or a retry button if loading fails', async () => {
    await signInDana();
    flows.refuse('GET /sparkfly/offers', 500);
    const page = await open();
    expect(events().pageViewed?.title).toBe('Mornvale Ordering User Dashboard');

    await page.press('Try again');

    await vi.waitFor(() => expect(page.text()).toContain('Exp. 04/'));
    expect(page.text()).toContain('Happy Birthday!');
    expect(page.text()).not.toContain('Brighten your day');
  });

  it('tells users that they have no offers, for which the platform sends no list', async () => {
    await signInDana();
    flows.answer('GET /sparkfly/offers', {});
    const page = await open();
    await vi.waitFor(() => expect(page.text()).toContain("You don't have special offers"));
  });

  it('keeps offers and season if they cannot be reloaded when the guest returns', async () => {
    await signInDana();
    const page = await open();
    await vi.waitFor(() => expect(page.text()).toContain('Exp. 04/'));
    await vi.waitFor(() => expect(page.text()).toContain('The harvest is in'));
    await page.leave();
    flows.setTime(breakfast + 2 * 3_600_000);
    flows.refuse(seasons, 500);
    flows.refuse('GET /sparkfly/offers', 500);

    await page.comeBack();

    await vi.waitFor(() => expect(page.find('Try again')).toBeDefined());
    await waitForRequests();
    expect(page.text()).toContain('Exp. 04/');
    expect(page.text()).toContain('The harvest is in');
  });

  it.each([
    { query: { loc: 'foundry-row', pdp: 'a/b' }, address: '/location/foundry-row/menu/a%2Fb' },
    ...['bacon', '1701', '70021701'].map((pdp) => ({
      query: { loc: 'foundry-row', pdp },
      address: '/location/foundry-row/menu/sides/bacon',
    })),
    { query: { loc: '7002', pdp: 'bacon' }, address: '/location/foundry-row/menu/sides/bacon' },
    { query: { loc: 'foundry-row', wloc: '7001' }, address: '/location/foundry-row/menu' },
    { query: { loc: 'nowhere' }, address: '/location/nowhere/menu' },
    { query: { wloc: '7002' }, address: '/waitlist/form' },
    { query: { wloc: '99999' }, address: '/waitlist/change' },
    { query: { pdp: 'pancakes' }, address: '/' },
  ])('opens $address for a link with $query', async ({ query, address }) => {
    Object.assign(queryParams, query);
    await open();
    await vi.waitFor(() => expect(TestBed.inject(Router).url).toBe(address));
  });

  it.each([
    { wloc: '7004', name: 'Lantern Hill', what: 'is closed' },
    { wloc: '7008', name: 'Old Mill', what: 'has no waitlist' },
  ])('keeps the place in line if the restaurant of a link $what', async ({ wloc, name }) => {
    const location = new Restaurant({ id: marketStreet, cuvel: { oloEngageMerchantId: 'm-1001' } });
    const contact = { firstName: 'Eva', lastName: 'Lee', phone: '2175550143', party_size: 2 };
    const party = await TestBed.inject(WaitlistService).joinWaitlist(contact, location);
    TestBed.inject(StoreHandle).dispatch(setWaitlistDetails({ ...party, location }));
    const presentFailure = vi.spyOn(TestBed.inject(ToastService), 'presentFailure');
    queryParams['wloc'] = wloc;
    await open();

    const message = `There's no waitlist at ${name} right now.`;
    await vi.waitFor(() => expect(presentFailure).toHaveBeenCalledWith(message));
    const { waitlistDetails } = TestBed.inject(StoreHandle).getValue().localAppState;
    expect(waitlistDetails?.id).toBe(party.id);
  });

  it('ignores a slow link once the guest has left the page', async () => {
    Object.assign(queryParams, { loc: 'foundry-row' });
    flows.delay('GET /olo/restaurants/*/menu', 300);
    await open();
    await TestBed.inject(Router).navigateByUrl('/order');
    await vi.waitFor(() => expect(flows.state.selectedLocation?.slug).toBe('foundry-row'));
    await waitForRequests();
    expect(TestBed.inject(Router).url).toBe('/order');
  });
});
