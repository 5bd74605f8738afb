/*
 * Lists restaurants the user already knows, taken from recent orders or from favorites as `kind`
 * says. `load` runs at the start and can be called again; it sets `loading` and `failure` around
 * the request. The sources differ in where their results end up: recents go into a signal of this
 * component, while favorites are read from the store once the action has run.
 */
import { Component, computed, inject, input, OnInit, output, signal } from '@angular/core';
import { readFailure } from '../../api/failure';
import { loadFavoriteActions, loadPlacedOrderActions } from '../../api/store-actions/lazy-loaders';
import { lazy } from '../../core/lazy';
import type { Restaurant } from '../../core/restaurant/restaurant';
import { StoreHandle } from '../../core/state/root-state';
import { TranslatePipe } from '../../shared/texts/translate.pipe';
import { distanceBetweenLocations } from '../distance';
import { FinderMessageComponent } from './finder-message.component';
import { RestaurantListComponent } from './restaurant-list.component';

/** The restaurants that the user has ordered from, or their favorites. */
@Component({
  selector: 'app-known-restaurants',
  templateUrl: './known-restaurants.component.html',
  imports: [FinderMessageComponent, RestaurantListComponent, TranslatePipe],
})
export class KnownRestaurantsComponent implements OnInit {
  private readonly favoriteActions = lazy(loadFavoriteActions);
  private readonly placedOrderActions = lazy(loadPlacedOrderActions);
  private readonly favorites = inject(StoreHandle).appState.favoriteLocations;
  private readonly recents = signal<Restaurant[]>([]);

  readonly kind = input.required<'recents' | 'favorites'>();
  readonly orderNow = output<Restaurant>();
  readonly detailsOpen = output<Restaurant>();

  protected readonly loading = signal(true);
  protected readonly failure = signal('');
  protected readonly restaurants = computed(() => {
    const restaurants = this.kind() === 'recents' ? this.recents() : (this.favorites() ?? []);
    // `sort` works in place, so it gets a copy; otherwise it would reorder the array that the
    // store or the signal holds.
    return [...restaurants].sort(distanceBetweenLocations);
  });

  /**
   * A required input can't be read in the constructor yet, so the first load waits until `kind`
   * has been set.
   */
  ngOnInit(): void {
    void this.load();
  }

  async load(): Promise<void> {
    this.loading.set(true);
    this.failure.set('');
    try {
      if (this.kind() === 'recents') this.recents.set(await this.findRecents());
      else await (await this.favoriteActions()).getUserFavoriteLocations();
    } catch (failure) {
      this.failure.set(readFailure(failure).message);
    } finally {
      this.loading.set(false);
    }
  }

  private async findRecents(): Promise<Restaurant[]> {
    const { payload: orders = [] } = await (await this.placedOrderActions()).getRecentOrders();
    // Leaves one entry for each restaurant. Orders from 7001, 7002 and 7001 again give two
    // entries, and the later order supplies the restaurant for 7001.
    const byId = new Map(orders.map(({ vendorid, restaurant }) => [vendorid, restaurant]));
    const known = [...byId.values()].filter((restaurant) => !!restaurant);
    // A user without orders gets an empty list. Orders without a single restaurant are a failure
    // instead, which `load` turns into a message. If one of two restaurants is there, it is shown
    // without an error.
    if (orders.length && !known.length) throw new Error('None of the restaurants could be loaded.');
    return known;
  }
}
