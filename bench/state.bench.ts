/*
 * Times two actions on the app's real store, outside of any page. The test platform supplies a
 * restaurant, its menu and a filled basket, and the first two are put into the store before
 * anything is measured. Both measurements use this one store, so they run with a full state and
 * the second starts from what the first left behind. The browser globals must be set up before
 * this module loads.
 */
import { createEnvironmentInjector, EnvironmentInjector, Injector } from '@angular/core';
import { Store } from '@ngrx/store';
import { readBasket } from '../src/core/basket/read-basket';
import { Menu } from '../src/core/menu/menu';
import { Restaurant } from '../src/core/restaurant/restaurant';
import * as app from '../src/core/state/app-state/app-state.actions';
import { setLoading } from '../src/core/state/local-app-state/local-app-state.actions';
import { provideSavedState } from '../src/core/state/persistence/persist-store';
import { provideAppStore } from '../src/core/state/provide-app-store';
import { measure } from './measure';

// Imported at runtime, because the app's compiler must not include the server's files.
const { setUpPlatform } = await import(`${process.cwd()}/server/testing/set-up-platform.ts`);
const { call, fillBasket } = setUpPlatform();
const week = 'cuvel_calendars_from=20260309&cuvel_calendars_to=20260317';
const restaurant = await call('GET', `/api/stores/by-id-ref-or-slug/7001?${week}`);
const menu = await call('GET', '/api/olo/restaurants/7001/menu?cuvel=nested-menu');
/**
 * A basket with three products, created through the platform.
 */
const { basket } = await fillBasket(7001, [1201, 50011, 50101]);

const providers = [provideAppStore(), provideSavedState()];
/**
 * `Injector.NULL` means that there's no parent to ask, so what the store needs has to come from
 * `providers`.
 */
const store = createEnvironmentInjector(providers, Injector.NULL as EnvironmentInjector).get(Store);
const selectedLocation = new Restaurant(restaurant.body);
store.dispatch(app.setMenu(new Menu(menu.body)));
store.dispatch(app.setLocation(selectedLocation));

// The action is created outside the timed part, so the 0.05 ms cover only the dispatch.
measure(
  'an action that touches no saved field',
  0.05,
  () => setLoading(true),
  (action) => store.dispatch(action),
);
// Each round makes a new basket object in the untimed step, so the store gets a changed reference
// every time, even though the contents are equal.
measure(
  'change the basket and save it, with the whole menu selected',
  2,
  () => app.setBasket(readBasket({ ...basket, restaurant: selectedLocation })),
  (action) => {
    store.dispatch(action);
    // Sent inside the timed part so that saving counts too, and doesn't wait for some later
    // moment.
    dispatchEvent(new Event('pagehide'));
  },
);
