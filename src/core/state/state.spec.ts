/*
 * Tests reducers, selectors and action creators together, through a real store. Each test opens
 * its own store, dispatches actions, then reads the state with getValue() or collects what a
 * selector emits. Checks with toBe and toBeInstanceOf matter because the state holds class
 * instances, some of which refer to each other.
 */
import { TestBed } from '@angular/core/testing';
import { Basket } from '../basket/basket';
import { UserDeliveryAddress } from '../order/delivery-address';
import { aMenu, aRestaurant } from '../testing/records';
import { User } from '../user/user';
import * as app from './app-state/app-state.actions';
import { AppStateSelectors } from './app-state/app-state.selectors';
import { EventStateActions } from './event-state/event-state.actions';
import { EventStateSelectors } from './event-state/event-state.selectors';
import { setLoading } from './local-app-state/local-app-state.actions';
import { provideAppStore } from './provide-app-store';
import { StoreHandle } from './root-state';

/**
 * Call this before any other TestBed.inject, because providers can't be configured once the first
 * injection has built the test module.
 */
function openStore() {
  TestBed.configureTestingModule({ providers: [provideAppStore()] });
  return TestBed.inject(StoreHandle);
}

describe('the store', () => {
  it('a field emits on subscription, then only when it holds another record', () => {
    const store = openStore();
    const seen: (string | undefined)[] = [];
    TestBed.inject(AppStateSelectors).basket.subscribe((basket) => seen.push(basket?.id));
    const basket = new Basket({ id: 'bk-1' });

    store.dispatch(app.setBasket(basket));
    // Neither an action for another slice nor the same instance again may emit, so these two
    // dispatches add nothing to `seen`.
    store.dispatch(setLoading(true));
    store.dispatch(app.setBasket(basket));
    expect(store.getValue().appState.basket).toBe(basket);
    // Clearing the basket does emit; `basket?.id` turns the null into the last undefined.
    store.dispatch(app.setBasket(null));
    expect(seen).toEqual([undefined, 'bk-1', undefined]);
  });

  it('moving the basket to another restaurant saves the names of dropped items', () => {
    const store = openStore();
    const moved = new Basket({ id: 'bk-1', itemsnottransferred: ['Smoked Trout Benedict'] });
    store.dispatch(app.basketTransfer(moved));
    expect(store.getValue().appState).toMatchObject({
      basket: moved,
      itemsnottransferred: ['Smoked Trout Benedict'],
    });
  });

  it('adding guest addresses keeps each one once, newest first', () => {
    const store = openStore();
    const addressOf = (streetaddress: string) => new UserDeliveryAddress({ streetaddress });
    // The list goes from [1 A St] to [2 B St, 1 A St]. Adding 1 A St again neither duplicates it
    // nor moves it to the front.
    for (const street of ['1 A St', '2 B St', '1 A St']) {
      store.dispatch(app.addGuestAddress(addressOf(street)));
    }
    const { addressesGuest = [] } = store.getValue().appState;
    expect(addressesGuest.map(({ streetaddress }) => streetaddress)).toEqual(['2 B St', '1 A St']);
  });

  it('marking the dashboard as seen without a user signs nobody in', () => {
    const store = openStore();
    store.dispatch(app.setDashboardSeen());
    expect(store.getValue().appState.authentication).toBeUndefined();

    store.dispatch(app.authenticate(new User({ firstName: 'Dana' })));
    store.dispatch(app.setDashboardSeen());
    const user = store.getValue().appState.authentication;
    // Setting the flag must not turn the user into a plain object.
    expect(user).toBeInstanceOf(User);
    expect(user).toMatchObject({ firstname: 'Dana', dashboardseen: true });
  });

  it('setting the menu of the selected restaurant links the two', () => {
    const store = openStore();
    const restaurant = aRestaurant();
    const other = aRestaurant({ id: 7002 });
    store.dispatch(app.setLocation(restaurant));

    // This menu names restaurant 7002 while 7001 is selected, so no link is made.
    store.dispatch(app.setMenu(aMenu({ restaurant: other })));
    expect(restaurant.menu).toBeNull();

    const menu = aMenu();
    // A menu that names no restaurant is linked in both directions, by changing the very
    // restaurant object dispatched above.
    store.dispatch(app.setMenu(menu));
    expect(restaurant.menu).toBe(menu);
    expect(menu.restaurant).toBe(restaurant);
  });

  it('authenticating with a plain object stores a User', () => {
    const store = openStore();
    // The cast only satisfies the compiler; at run time this is a plain object.
    store.dispatch(app.authenticate({ firstName: 'Dana' } as User));
    expect(store.getValue().appState.authentication).toBeInstanceOf(User);
  });

  it('reporting an event updates only its own field', () => {
    openStore();
    const { genericTrackingEvent } = TestBed.inject(EventStateSelectors);
    const names: unknown[] = [];
    genericTrackingEvent.subscribe((event) => names.push(event?.event_name));
    TestBed.inject(EventStateActions).productImpression([]);
    expect(TestBed.inject(StoreHandle).getValue().eventState.productImpressions).toEqual([]);
    // The single undefined comes from subscribing. The impression changes another field, so
    // nothing more is emitted here.
    expect(names).toEqual([undefined]);
  });
});
