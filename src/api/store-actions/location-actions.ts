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

/** Selects a restaurant with its menu. */
@Injectable({ providedIn: 'root' })
export class LocationActions {
  private readonly store = inject(StoreHandle);
  private readonly environment = inject(ENVIRONMENT);
  private readonly cuvelLocationService = inject(CuvelLocationService);
  private readonly oloOrderingService = inject(OloOrderingService);
  private readonly failures = inject(FailureActions);
  private latestSelection?: symbol;
  private latestOptions?: Promise<OptionGroup[]>;

  /** Only looks a restaurant up, by id, slug or reference. */
  async getLocation(key: number | string, refresh = false): Promise<Restaurant | undefined> {
    const restaurant = await this.cuvelLocationService.location(key, false, refresh);
    // It comes with the menu that was read a while ago.
    if (restaurant && refresh) await this.oloOrderingService.menu(restaurant, false, true);
    return restaurant;
  }

  /**
   * Reads the selected restaurant again: what the device remembers may be weeks old. None is selected
   * any more where it has gone for good.
   */
  async refreshLocation(): Promise<Restaurant | undefined> {
    const { selectedLocation } = this.store.getValue().appState;
    const restaurant = selectedLocation && (await this.getLocation(selectedLocation.id));
    if (restaurant) await this.setLocation(restaurant);
    else this.store.dispatch(setLocation());
    return restaurant;
  }

  /**
   * Reads anew when the guest's restaurants are open: what is known reaches a week ahead. Answers whether
   * the clocks have been changed there.
   */
  async renewHours(): Promise<boolean> {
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

  /** Selects a restaurant, or the one of this id or slug, once its menu is there. */
  async setLocation(location: Restaurant | number | string): Promise<LocationSelection> {
    const selection = (this.latestSelection = Symbol('selection'));
    const restaurant = await this.find(location);
    const menu = await this.failures.recordIfFails(this.menuOf(restaurant));
    // The guest may have chosen another one meanwhile.
    if (this.latestSelection === selection) return this.select(restaurant, menu);
    restaurant.menu = menu;
    return setLocation(restaurant);
  }

  async getMenu(location: Restaurant | number): Promise<ReturnType<typeof setMenu>> {
    const { selectedLocation } = this.store.getValue().appState;
    const update = setMenu(await this.failures.recordIfFails(this.menuOf(location)));
    // The guest may have gone to another restaurant meanwhile.
    const isStillThere =
      this.store.getValue().appState.selectedLocation?.id === selectedLocation?.id;
    return isStillThere ? this.store.dispatch(update) : update;
  }

  /** Reads the menu of a restaurant again, in which a dish can have sold out since. */
  async renewMenu(restaurantId: number): Promise<void> {
    await this.oloOrderingService.menu(restaurantId, false, true);
    // Baskets get their menu from the restaurant's record.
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

  /** The one meant by an id or slug. */
  async find(location: Restaurant | number | string): Promise<Restaurant> {
    if (typeof location === 'object') return location;
    if (typeof location === 'number') this.readAhead(location);
    const restaurant = await this.cuvelLocationService.location(location);
    if (!restaurant) throw new Error(`There is no restaurant "${location}".`);
    return restaurant;
  }

  /** For a basket that is on its way: a restaurant that the guest chooses meanwhile stays selected. */
  selectLater(): LocationActions['selectFor'] {
    const selected = () => this.store.getValue().appState.selectedLocation?.id;
    const before = selected();
    return (basket, restaurant) => {
      if (selected() === before) this.selectFor(basket, restaurant);
    };
  }

  /** Selects the restaurant of a new basket, which has brought its menu along. */
  selectFor({ restaurant: own }: Basket, restaurant = own): void {
    const { selectedLocation, selectedMenu } = this.store.getValue().appState;
    if (own?.calendars) restaurant?.takeHoursOf(own);
    // Its menu is on the screen already.
    if (selectedMenu && restaurant === selectedLocation) return;
    if (restaurant && own?.menu) this.select(restaurant, withHours(own.menu, restaurant));
  }

  /**
   * Baskets come with their restaurant, and that with its menu. Who knows the restaurant before the
   * basket asks for all of them at once; a failure is news for whoever reads them.
   */
  readAhead(restaurantId: number): void {
    this.cuvelLocationService.location(restaurantId).catch(() => undefined);
    this.oloOrderingService.menu(restaurantId).catch(() => undefined);
  }

  /** The menu that is shown where a restaurant has no dishes, if the brand has one. */
  async getGlobalMenu(): Promise<void> {
    const { globalMenuId } = this.environment;
    if (!globalMenuId) return;
    this.store.dispatch(setGlobalMenu(await this.oloOrderingService.menu(Number(globalMenuId))));
  }

  /** The options of a product; the state has those of the one that was opened last. */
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
