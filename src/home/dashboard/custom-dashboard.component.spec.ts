import { TestBed } from '@angular/core/testing';
import { ActivatedRoute, provideRouter, Router } from '@angular/router';
import { of } from 'rxjs';
import { setUpLocalPlatform } from '../../api/store-actions/testing/set-up-local-platform';
import { signInDana } from '../../api/testing/local-platform';
import { waitForRequests } from '../../api/testing/wait-for-requests';
import { BasketProduct } from '../../core/basket/basket-product';
import { Restaurant } from '../../core/restaurant/restaurant';
import {
  setCmsOptions,
  setWaitlistDetails,
} from '../../core/state/local-app-state/local-app-state.actions';
import { StoreHandle } from '../../core/state/root-state';
import { openScreen } from '../../shared/testing/open-screen';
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
    // Its blocks come later.
    await TestBed.compileComponents();
  });

  afterEach(() => vi.unstubAllGlobals());

  const open = () => openScreen(CustomDashboardComponent);
  const events = () => TestBed.inject(StoreHandle).getValue().eventState;

  it('shows strangers the season and a way in, and counts what they see', async () => {
    TestBed.inject(StoreHandle).dispatch(
      setCmsOptions([{ name: 'DashboardDefaultMenuLocation', value: marketStreet }]),
    );
    const page = await open();
    expect(page.find('Order Now')).toBeDefined();

    await vi.waitFor(() => expect(page.text()).toContain('Maple Squash Hash'));

    expect(page.text()).toContain('Harvest menu ends in:09 days');
    expect(page.text()).toContain('Brighten your day');
    // Shown without being chosen for ordering.
    expect(flows.state.selectedLocation ?? flows.state.selectedMenu).toBeUndefined();
    expect(events().pageViewed?.title).toBe('Mornvale Ordering Guest Dashboard');
    expect(events().productImpressions?.[0]).toMatchObject({
      list: 'Homepage Featured Carousel',
      position: 0,
    });
  });

  it('follows the guest to another restaurant, whatever comes late', async () => {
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

  it('is that of the bag again after a look at another menu', async () => {
    const bacon = new BasketProduct({ productid: 70011701, quantity: 1 });
    await flows.actions.addToBasket([bacon], new Restaurant({ id: marketStreet }));
    await flows.actions.setLocation(foundryRow);
    const page = await open();

    await vi.waitFor(() => expect(flows.state.selectedLocation?.id).toBe(marketStreet));
    await vi.waitFor(() => expect(page.text()).toContain('Harvest menu ends in'));
  });

  it('is whole without its content, and has it at the next visit', async () => {
    flows.refuse(seasons, 500);
    const page = await open();
    const pictures = () => [...page.element.querySelectorAll('app-hero-slide img')];
    await vi.waitFor(() => expect(pictures()).toHaveLength(2));
    expect(page.find('Browse Menu')).toBeDefined();

    await page.leave();
    await page.comeBack();
    await vi.waitFor(() => expect(page.text()).toContain('The harvest is in'));
  });

  it('asks anew whether a party still waits, each time that it is looked at', async () => {
    const page = await open();
    await page.leave();
    const party = { id: 'pa-gone', status: 'WAITING' as const, party_size: 2, firstName: 'Eva' };
    TestBed.inject(StoreHandle).dispatch(setWaitlistDetails(party));
    await vi.waitFor(() => expect(page.text()).toContain("You're on the waitlist, Eva!"));

    await page.comeBack();
    await vi.waitFor(() => expect(page.text()).not.toContain("You're on the waitlist"));
  });

  it('shows users their offers, and says when those cannot be read', async () => {
    await signInDana();
    flows.refuse('GET /sparkfly/offers', 500);
    const page = await open();
    expect(events().pageViewed?.title).toBe('Mornvale Ordering User Dashboard');

    await page.press('Try again');

    await vi.waitFor(() => expect(page.text()).toContain('Exp. 04/'));
    expect(page.text()).toContain('Happy Birthday!');
    expect(page.text()).not.toContain('Brighten your day');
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
  ])('leads from a link with $query to $address', async ({ query, address }) => {
    Object.assign(queryParams, query);
    await open();
    await vi.waitFor(() => expect(TestBed.inject(Router).url).toBe(address));
  });

  it('lets a guest go on while the restaurant of a link is slow', async () => {
    Object.assign(queryParams, { loc: 'foundry-row' });
    flows.delay('GET /olo/restaurants/*/menu', 300);
    await open();
    await TestBed.inject(Router).navigateByUrl('/order');
    await vi.waitFor(() => expect(flows.state.selectedLocation?.slug).toBe('foundry-row'));
    await waitForRequests();
    expect(TestBed.inject(Router).url).toBe('/order');
  });
});
