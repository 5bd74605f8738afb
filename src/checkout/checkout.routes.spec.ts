import { TestBed } from '@angular/core/testing';
import { provideRouter, Router } from '@angular/router';
import { LastSessionOrder } from '../core/order/last-session-order';
import { Order } from '../core/order/order';
import { setBasket, setLastSessionOrder } from '../core/state/app-state/app-state.actions';
import { setGroupOrder } from '../core/state/local-app-state/local-app-state.actions';
import { provideAppStore } from '../core/state/provide-app-store';
import { StoreHandle } from '../core/state/root-state';
import { aBasket, aGroupOrder, aLine, aRestaurant } from '../core/testing/records';
import { clock } from '../core/time/clock';
import { checkoutRoutes } from './checkout.routes';

describe('opening checkout by its URL', () => {
  afterEach(() => clock.reset());

  it.each([
    { who: 'without an order', opens: '/order/my-bag' },
    { who: 'who has just ordered', ordered: '20260310 09:00', opens: '/' },
    { who: 'who ordered yesterday', ordered: '20260309 09:00', opens: '/order/my-bag' },
    {
      who: 'who has filled the next bag',
      ordered: '20260310 09:00',
      products: [aLine()],
      opens: '/order/checkout',
    },
    {
      who: 'who has joined a group order since',
      ordered: '20260310 09:00',
      products: [aLine()],
      groupOrder: aGroupOrder(),
      opens: '/order/my-bag',
    },
  ])('leads a guest $who to $opens', async ({ ordered, products = [], groupOrder, opens }) => {
    clock.set(Date.parse('2026-03-10T14:05:00Z'));
    TestBed.configureTestingModule({
      providers: [
        provideAppStore(),
        provideRouter([
          { path: 'order/checkout', children: checkoutRoutes },
          { path: '**', children: [] },
        ]),
      ],
    });
    const { dispatch } = TestBed.inject(StoreHandle);
    dispatch(setBasket(aBasket({ products })));
    dispatch(setGroupOrder(groupOrder));
    if (ordered) {
      const restaurant = aRestaurant();
      const orderResponse = new Order({ restaurant, status: 'In Progress', timeplaced: ordered });
      dispatch(setLastSessionOrder(new LastSessionOrder({ orderResponse })));
    }
    const router = TestBed.inject(Router);
    await router.navigateByUrl('/order/checkout');
    expect(router.url).toBe(opens);
  });
});
