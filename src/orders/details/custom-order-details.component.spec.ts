import { TestBed } from '@angular/core/testing';
import { ActivatedRoute, convertToParamMap, provideRouter, Router } from '@angular/router';
import { CurrentUser } from '../../api/store-actions/current-user';
import { setUpLocalPlatform } from '../../api/store-actions/testing/set-up-local-platform';
import { signInDana } from '../../api/testing/local-platform';
import { setUpOverlays } from '../../shared/testing/fake-overlays';
import { openScreen, Screen } from '../../shared/testing/open-screen';
import { orderDetailsRoutes } from '../orders.routes';
import { CustomOrderDetailsComponent } from './custom-order-details.component';

describe('the order details', () => {
  const flows = setUpLocalPlatform();
  const route = { snapshot: {} };

  beforeEach(() => {
    setUpOverlays();
    TestBed.configureTestingModule({
      providers: [
        provideRouter([
          { path: 'order/recents/:id', children: orderDetailsRoutes },
          { path: '**', children: [] },
        ]),
        { provide: ActivatedRoute, useValue: route },
      ],
    });
  });

  function open(list: 'recents' | 'favorites', id: string): Promise<Screen> {
    route.snapshot = { data: { list }, paramMap: convertToParamMap({ id }) };
    return openScreen(CustomOrderDetailsComponent);
  }
  afterEach(() => sessionStorage.clear());
  const address = () => TestBed.inject(Router).url;

  it('if loading fails, can be retried, even by signed-out guests', async () => {
    flows.refuse('GET /olo/orders/*', 503);
    const page = await open('recents', 'or-dana-delivered');

    await page.press('Try again');

    await vi.waitFor(() => expect(page.text()).toContain('12 Tailor St'));
    expect(page.text()).toMatch(/Bacon.*Order Total ?\$31.92/);
  });

  it('for an unknown order, open the list', async () => {
    await signInDana();
    await open('recents', 'or-nobody');

    await vi.waitFor(() => expect(address()).toBe('/order/recents'));
  });

  it("close when the user signs out, and can't be reopened from the history", async () => {
    await signInDana();
    const page = await open('recents', 'or-dana-delivered');
    await vi.waitFor(() => expect(page.text()).toContain('12 Tailor St'));
    await TestBed.inject(Router).navigateByUrl('/order/recents/or-dana-delivered');

    TestBed.inject(CurrentUser).forget();

    await vi.waitFor(() => expect(address()).toBe('/'));
    await TestBed.inject(Router).navigateByUrl('/order/recents/or-dana-delivered');
    expect(address()).toBe('/');
  });

  it('removing the favorite opens the list of favorites', async () => {
    await signInDana();
    const page = await open('favorites', '31');

    await page.press('Click to unfavorite');

    await vi.waitFor(() => expect(address()).toBe('/order/favorites'));
    expect(flows.state.favoriteOrders?.map(({ name }) => name)).toEqual(['Parfait run']);
  });
});
