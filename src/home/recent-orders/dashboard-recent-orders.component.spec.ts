import { TestBed } from '@angular/core/testing';
import { provideRouter, Router } from '@angular/router';
import {
  breakfast,
  setUpLocalPlatform,
} from '../../api/store-actions/testing/set-up-local-platform';
import { signInDana } from '../../api/testing/local-platform';
import { Order } from '../../core/order/order';
import { recent } from '../../core/state/app-state/app-state.actions';
import { StoreHandle } from '../../core/state/root-state';
import { openScreen } from '../../shared/testing/open-screen';
import { DashboardRecentOrdersComponent } from './dashboard-recent-orders.component';

describe('recent orders on the home page', () => {
  const flows = setUpLocalPlatform();

  beforeEach(() => {
    TestBed.configureTestingModule({
      providers: [provideRouter([{ path: '**', children: [] }])],
    });
  });
  afterEach(() => {
    vi.useRealTimers();
  });

  it('refresh their status while the page is visible, and can be reordered', async () => {
    await signInDana();
    vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] });
    const home = await openScreen(DashboardRecentOrdersComponent);
    await vi.waitFor(() => expect(home.text()).toContain('In Progress'));
    const [latest, ...others] = flows.state.recent!;
    const packed = new Order({ ...latest, status: 'Being packed' });
    TestBed.inject(StoreHandle).dispatch(recent([packed, ...others]));
    flows.setTime(breakfast + 3_600_000);

    await home.leave();
    vi.advanceTimersByTime(300_000);
    await home.comeBack();
    expect(home.text()).toContain('Being packed');
    vi.advanceTimersByTime(300_000);
    await vi.waitFor(() => expect(home.text()).not.toContain('Being packed'));
    expect(packed.status).toBe('Being packed');

    await home.press('Reorder Market Omelet');
    await vi.waitFor(() => expect(TestBed.inject(Router).url).toBe('/order/my-bag'));
    expect(flows.state.basket?.products.map(({ name }) => name)).toContain('Market Omelet');
  });
});
