import { TestBed } from '@angular/core/testing';
import { provideRouter, Router } from '@angular/router';
import { setUpLocalPlatform } from '../../api/store-actions/testing/set-up-local-platform';
import { ENVIRONMENT } from '../../core/config/environment';
import type { Environment } from '../../core/config/environment.type';
import { Restaurant } from '../../core/restaurant/restaurant';
import { setLocation } from '../../core/state/app-state/app-state.actions';
import { StoreHandle } from '../../core/state/root-state';
import { LOGGED_OUT } from '../../shared/account/logged-out';
import { OutsideOrdering } from '../../shared/order/outside-ordering';
import { openScreen, Screen } from '../../shared/testing/open-screen';
import { ToastService } from '../../shared/toasts/toast.service';
import { CustomMenuCardGridLayoutComponent } from './custom-menu-card-grid-layout.component';

const menu = '/location/market-street/menu';

describe('the menu page', () => {
  const flows = setUpLocalPlatform();
  const router = () => TestBed.inject(Router);
  let page: Screen;

  beforeEach(async () => {
    // The test's DOM cannot scroll.
    Object.assign(Element.prototype, { scrollTo: () => undefined });
    TestBed.configureTestingModule({
      imports: [CustomMenuCardGridLayoutComponent],
      providers: [provideRouter([{ path: '**', children: [] }])],
    });
    // The page has deferred blocks.
    await TestBed.compileComponents();
  });

  async function open(address: string, settings: Partial<Environment> = {}) {
    Object.assign(TestBed.inject(ENVIRONMENT), settings);
    await router().navigateByUrl(address);
    page = await openScreen(CustomMenuCardGridLayoutComponent);
    await vi.waitFor(() => expect(flows.state.basket).toBeDefined());
  }
  afterEach(async () => {
    await page.leave();
    await vi.dynamicImportSettled();
  });

  it('opens the first category in builds that want this, and keeps the link’s filter', async () => {
    await open(`${menu}?filter=vegan`, { redirectToFirstCategory: true });

    await vi.waitFor(() => expect(router().url).toBe(`${menu}/griddle?filter=vegan`));
  });

  it('clears the filter after a logout', async () => {
    await open(`${menu}?filter=vegan`);
    await page.leave();
    await router().navigateByUrl('/order/my-bag');
    TestBed.inject(LOGGED_OUT).next();
    await router().navigateByUrl(`${menu}?filter=vegan`);
    await page.comeBack();
    await vi.waitFor(() => expect(router().url).toBe(menu));

    await router().navigateByUrl(`${menu}?filter=vegetarian`);
    await page.fixture.whenStable();
    expect(router().url).toBe(`${menu}?filter=vegetarian`);
  });

  it('reports a filter that the guest cleared with a step back', async () => {
    await open(`${menu}?filter=vegan`);
    await router().navigateByUrl(menu);
    await page.fixture.whenStable();

    expect(TestBed.inject(StoreHandle).getValue().localAppState.trackingEvent).toEqual({
      type: 'CLEAR_MENU_FILTER',
      details: { filter_type: 'vegan', location: 'menu page' },
    });
  });

  it('applies the handoff mode of a link that opens it again', async () => {
    await open(menu, { canCheckForHandoffParam: true });
    await router().navigateByUrl(`${menu}?handoff=CURBSIDE`);

    await vi.waitFor(() => expect(flows.state.basket?.deliverymode).toBe('curbside'));
    expect(router().url).toBe(menu);
  });

  it('opens the external ordering site of a restaurant that was already selected', async () => {
    const lead = vi.spyOn(TestBed.inject(OutsideOrdering), 'open').mockReturnValue();
    await flows.actions.setLocation(7007);
    await router().navigateByUrl('/location/airport-concourse/menu');
    page = await openScreen(CustomMenuCardGridLayoutComponent);

    await vi.waitFor(() => expect(lead).toHaveBeenCalledOnce());
  });

  it.each([
    {
      fate: 'has a new slug',
      id: 7001,
      shows: 'Griddle',
      url: '/location/old-name/menu',
    },
    { fate: 'no longer exists', id: 6999, shows: '', url: '/menu' },
  ])('for a restaurant that $fate opens $url', async ({ id, shows, url }) => {
    const remembered = new Restaurant({ id, slug: 'old-name' });
    TestBed.inject(StoreHandle).dispatch(setLocation(remembered));
    await router().navigateByUrl('/location/old-name/menu');
    page = await openScreen(CustomMenuCardGridLayoutComponent);

    await vi.waitFor(() => expect(flows.state.selectedLocation).not.toBe(remembered));
    await vi.waitFor(() =>
      expect([page.text(), router().url]).toEqual([expect.stringContaining(shows), url]),
    );
    expect(flows.state.selectedLocation?.slug ?? '').toBe(shows && 'market-street');
  });

  it('shows the brand’s general menu if the restaurant has no products', async () => {
    flows.answer('GET /olo/restaurants/7001/menu', { categories: [] });
    await open(menu, { globalMenuId: 7002 });

    await vi.waitFor(() => expect(page.text()).toContain('Market Omelet'));
    expect(page.text()).toContain('There is nothing on this menu right now.');
    expect(page.find('Order now')).toBeUndefined();
  });

  it('shows an error if the link names an unknown category', async () => {
    const tell = vi.spyOn(TestBed.inject(ToastService), 'presentFailure').mockReturnValue();
    await open(`${menu}/oysters?filter=vegan`);

    await vi.waitFor(() => expect(router().url).toBe(`${menu}?filter=vegan`));
    expect(tell).toHaveBeenCalledWith("We can't find what you're looking for.");
  });

  it.each([true, false])('shows subcategories under headings, nested: %s', async (isNested) => {
    await open(`${menu}/beverages`, { requestSubcategorizedMenu: isNested });

    await vi.waitFor(() => expect(page.text()).toContain('Berry Lemonade'));
    const headings = [...page.element.querySelectorAll('h2')].map(({ textContent }) => textContent);
    expect(headings).toEqual(expect.arrayContaining(['Cold Drinks', 'Hot Drinks']));
  });

  it('shows the products of a category without a type, above those of nested ones', async () => {
    const subCategories = [{ name: 'Sides', products: [{ id: 2, name: 'Bacon' }] }];
    const griddle = { name: 'Griddle', products: [{ id: 1, name: 'Waffle' }], subCategories };
    flows.answer('GET /olo/restaurants/7001/menu', { categories: [griddle] });
    await open(`${menu}/griddle`);

    await vi.waitFor(() => expect(page.text()).toMatch(/Waffle.*Sides.*Bacon/));
  });

  it('shows the icons of categories', async () => {
    await open(`${menu}/griddle`);
    await page.press('Category: Griddle');

    const icon = page.find<HTMLAnchorElement>('Go to Bowls & Toasts')?.querySelector('img');
    expect(icon?.src).toMatch(/icon-bowls\.svg$/);
  });
});
