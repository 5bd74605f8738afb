import { inject, Injectable } from '@angular/core';
import { Basket } from '../../core/basket/basket';
import { ENVIRONMENT } from '../../core/config/environment';
import { CategoryProduct } from '../../core/menu/category-product';
import { Menu } from '../../core/menu/menu';
import { OptionGroup } from '../../core/menu/option-group';
import { Restaurant } from '../../core/restaurant/restaurant';
import {
  setGlobalMenu,
  setLocation,
  setMenu,
  setProduct,
} from '../../core/state/app-state/app-state.actions';
import { StoreHandle } from '../../core/state/root-state';
import { CuvelLocationService } from '../locations/cuvel-location.service';
import { OloOrderingService } from '../ordering/olo-ordering.service';
import { FailureActions } from './failure-actions';

type LocationSelection = ReturnType<typeof setLocation>;

/** Loads and selects restaurants with their menus. */
@Injectable({ providedIn: 'root' })
export class LocationActions {
  private readonly store = inject(StoreHandle);
  private readonly environment = inject(ENVIRONMENT);
  private readonly cuvelLocationService = inject(CuvelLocationService);
  private readonly oloOrderingService = inject(OloOrderingService);
  private readonly failures = inject(FailureActions);
  private latestSelection?: symbol;
  private latestOptions?: Promise<OptionGroup[]>;

  /** Returns a restaurant by id, slug or reference, without selecting it. */
  async getLocation(key: number | string, refresh = false): Promise<Restaurant | undefined> {
    const restaurant = await this.cuvelLocationService.location(key, false, refresh);
    // The restaurant comes with a cached menu, so refresh that, too.
    if (restaurant && refresh) await this.oloOrderingService.menu(restaurant, false, true);
    return restaurant;
  }

  /**
   * Refreshes the selected restaurant, because the saved one may be weeks old. Deselects it if it
   * no longer exists.
   */
  async refreshLocation(): Promise<Restaurant | undefined> {
    const { selectedLocation } = this.store.getValue().appState;
    const restaurant = selectedLocation && (await this.getLocation(selectedLocation.id));
    if (restaurant) await this.setLocation(restaurant);
    else this.store.dispatch(setLocation());
    return restaurant;
  }

  /**
   * Refreshes the opening hours of the guest's restaurants, which we only know a week ahead.
   * Returns whether daylight saving time has begun or ended there.
   */
  async refreshHours(): Promise<boolean> {
    const { selectedLocation, basket } = this.store.getValue().appState;
    const restaurants = new Set([selectedLocation, basket?.restaurant].filter((known) => !!known));
    const changes = [...restaurants].map(async (restaurant) => {
      const { utcoffset } = restaurant;
      const now = await this.cuvelLocationService.locationByRef(restaurant.extref);
      if (now) restaurant.takeHoursOf(now);
      return restaurant.utcoffset !== utcoffset;
    });
    return (await Promise.all(changes)).includes(true);
  }

  /** Selects a restaurant once its menu is loaded. */
  async setLocation(location: Restaurant | number | string): Promise<LocationSelection> {
    const selection = (this.latestSelection = Symbol('selection'));
    const restaurant = await this.find(location);
    const menu = await this.failures.recordIfFails(this.menuOf(restaurant));
    // The guest may have chosen another restaurant meanwhile.
    if (this.latestSelection === selection) return this.select(restaurant, menu);
    restaurant.menu = menu;
    return setLocation(restaurant);
  }

  async getMenu(location: Restaurant | number): Promise<ReturnType<typeof setMenu>> {
    const { selectedLocation } = this.store.getValue().appState;
    const update = setMenu(await this.failures.recordIfFails(this.menuOf(location)));
    const isStillThere =
      this.store.getValue().appState.selectedLocation?.id === selectedLocation?.id;
    return isStillThere ? this.store.dispatch(update) : update;
  }

  /** Refreshes the menu of a restaurant, because a product may have sold out. */
  async refreshMenu(restaurantId: number): Promise<void> {
    await this.oloOrderingService.menu(restaurantId, false, true);
    // Baskets get their menu from the cached restaurant, so refresh that, too.
    await this.cuvelLocationService.location(restaurantId, false, true);
    const { selectedLocation } = this.store.getValue().appState;
    if (selectedLocation?.id === restaurantId) await this.getMenu(selectedLocation);
  }

  private async menuOf(location: Restaurant | number): Promise<Menu> {
    const menu = await this.oloOrderingService.menu(location);
    return typeof location === 'object' ? withHours(menu, location) : menu;
  }

  private select(restaurant: Restaurant, menu: Menu): LocationSelection {
    restaurant.menu = menu;
    this.store.dispatch(setMenu(menu));
    return this.store.dispatch(setLocation(restaurant));
  }

  async find(location: Restaurant | number | string): Promise<Restaurant> {
    if (typeof location === 'object') return location;
    if (typeof location === 'number') this.prefetch(location);
    const restaurant = await this.cuvelLocationService.location(location);
    if (!restaurant) throw new Error(`There is no restaurant "${location}".`);
    return restaurant;
  }

  /**
   * Returns a function that selects the restaurant of a new basket, unless the guest has selected
   * another restaurant by then.
   */
  deferSelection(): LocationActions['selectRestaurantOf'] {
    const selected = () => this.store.getValue().appState.selectedLocation?.id;
    const before = selected();
    return (basket, restaurant) => {
      if (selected() === before) this.selectRestaurantOf(basket, restaurant);
    };
  }

  /** Selects the restaurant of a new basket, with the menu that came with the basket. */
  selectRestaurantOf({ restaurant: own }: Basket, restaurant = own): void {
    const { selectedLocation, selectedMenu } = this.store.getValue().appState;
    if (own?.calendars) restaurant?.takeHoursOf(own);
    // The restaurant's menu is already on the screen.
    if (selectedMenu && restaurant === selectedLocation) return;
    if (restaurant && own?.menu) this.select(restaurant, withHours(own.menu, restaurant));
  }

  /**
   * Prefetches a restaurant and its menu in parallel, because a basket response needs both. Ignores
   * errors: the code that uses them will get the same errors.
   */
  prefetch(restaurantId: number): void {
    this.cuvelLocationService.location(restaurantId).catch(() => undefined);
    this.oloOrderingService.menu(restaurantId).catch(() => undefined);
  }

  /** Loads the menu that is shown if a restaurant has no products, if the brand has one. */
  async getGlobalMenu(): Promise<void> {
    const { globalMenuId } = this.environment;
    if (!globalMenuId) return;
    this.store.dispatch(setGlobalMenu(await this.oloOrderingService.menu(Number(globalMenuId))));
  }

  /**
   * Returns the options of a product. The store holds those of the product that was opened last.
   */
  async getModifiers(
    location: Restaurant,
    product: CategoryProduct,
    store = true,
  ): Promise<OptionGroup[]> {
    const request = this.oloOrderingService.modifier(location, product);
    if (store) this.latestOptions = request;
    const groups = await this.failures.recordIfFails(request);
    if (this.latestOptions === request) this.store.dispatch(setProduct(groups));
    return groups;
  }
}

function withHours(menu: Menu, { calendars }: Restaurant): Menu {
  if (menu.restaurant) menu.restaurant.calendars ??= calendars;
  return menu;
}
