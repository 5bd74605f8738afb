import { inject, Injectable } from '@angular/core';
import { Basket } from '../../core/basket/basket';
import { ENVIRONMENT } from '../../core/config/environment';
import { CuvelLoyaltyProvider } from '../../core/loyalty/cuvel-loyalty-provider';
import { SessionmUser } from '../../core/loyalty/sessionm-user';
import { FavoriteOrder } from '../../core/order/favorite-order';
import { Order } from '../../core/order/order';
import { SavedProduct, SavedProductItem } from '../../core/order/saved-product';
import { Restaurant } from '../../core/restaurant/restaurant';
import {
  favoriteOrders,
  savedProducts,
  userFavoriteLocations,
} from '../../core/state/app-state/app-state.actions';
import { StoreHandle } from '../../core/state/root-state';
import { translate } from '../../core/texts/translate';
import { Profile } from '../../core/user/profile';
import { User } from '../../core/user/user';
import { readFailure } from '../failure';
import { CuvelLocationService } from '../locations/cuvel-location.service';
import { OloOrderingService } from '../ordering/olo-ordering.service';
import { withRetry } from '../with-retry';
import { AlertActions } from './alert-actions';
import { listAfterChange } from './list-after-change';
import { CurrentUser } from './current-user';
import { InFlightCalls } from './in-flight-calls';

type FavoriteLocations = ReturnType<typeof userFavoriteLocations>;
type FavoriteOrders = ReturnType<typeof favoriteOrders>;
type SavedProducts = ReturnType<typeof savedProducts>;

/** Reads and changes the favorite restaurants, orders and products of a user. */
@Injectable({ providedIn: 'root' })
export class FavoriteActions {
  private readonly store = inject(StoreHandle);
  private readonly environment = inject(ENVIRONMENT);
  private readonly currentUser = inject(CurrentUser);
  private readonly oloOrderingService = inject(OloOrderingService);
  private readonly cuvelLocationService = inject(CuvelLocationService);
  private readonly cuvelLoyaltyProvider = inject(CuvelLoyaltyProvider);
  private readonly alerts = inject(AlertActions);
  private readonly inFlightCalls = new InFlightCalls();

  getUserFavoriteLocations(force = false): Promise<FavoriteLocations> {
    return this.currentUser.fetchToStore(
      (user) => this.favoriteLocationsOf(user, force),
      userFavoriteLocations,
    );
  }

  addFavoriteLocation(restaurant: Restaurant): Promise<FavoriteLocations> {
    return listAfterChange(
      this.currentUser.request((user) =>
        this.oloOrderingService.addFavoriteLocation(user, restaurant),
      ),
      () => this.getUserFavoriteLocations(true),
      (list) => hasEntry(list, restaurant),
    );
  }

  deleteFavoriteLocation(restaurant: Restaurant): Promise<FavoriteLocations> {
    return listAfterChange(
      this.currentUser.request((user) =>
        this.oloOrderingService.deleteFavoriteLocation(user, restaurant),
      ),
      () => this.getUserFavoriteLocations(true),
      (list) => !hasEntry(list, restaurant),
    );
  }

  private async favoriteLocationsOf(user: User, force: boolean): Promise<Restaurant[]> {
    const [locations, external] = await Promise.all([
      this.oloOrderingService.favoriteLocations(user, force),
      // The platform's own list works without the loyalty program.
      this.externalFavorite(user).catch(() => undefined),
    ]);
    return external ? [external, ...locations.filter(({ id }) => id !== external.id)] : locations;
  }

  /** Returns the favorite restaurant in the user's loyalty profile. */
  private async externalFavorite(user: User): Promise<Restaurant | undefined> {
    const { sessionm, ssoProvider, loyaltyProvider } = this.environment;
    if (!sessionm) return undefined;
    const profile = loyaltyProvider === 'SESSIONM' && this.cuvelLoyaltyProvider.getLoyaltyProfile();
    const known = ssoProvider === 'SESSIONM' && new SessionmUser(new Profile({ ...user }));
    const users = [await profile, known] as (SessionmUser | false | null | undefined)[];
    const reference = users
      .map((user) => user && user.user_profile.favorite_location_1)
      .find(Boolean);
    const restaurant = reference && (await this.cuvelLocationService.locationByRef(reference));
    return restaurant ? Object.assign(restaurant, { externalFavorite: true }) : undefined;
  }

  getFavoriteOrders(force = false): Promise<FavoriteOrders> {
    return this.currentUser.fetchToStore(
      (user) => this.oloOrderingService.favoriteOrders(user, force),
      favoriteOrders,
    );
  }

  addFavoriteBasket(basket: Basket, name: string): Promise<FavoriteOrders> {
    const { favoriteOrders: before } = this.store.getValue().appState;
    return this.inFlightCalls.share(['basket', basket.id, name], () =>
      listAfterChange(
        this.currentUser.request((user) =>
          this.oloOrderingService.addFavoriteOrder(user, basket, name),
        ),
        () => this.getFavoriteOrders(true),
        (list) => hasNewEntry(list, name, before),
      ),
    );
  }

  addFavoriteOrder(order: Order, name: string): Promise<FavoriteOrders> {
    return this.inFlightCalls.share(['order', order.id, name], () =>
      this.saveOrder(order, name).catch((failure) => {
        const { message } = readFailure(failure, translate('Error.favorite_not_added'));
        this.alerts.openAlertModalWith({
          title: translate('Error.basic.title'),
          description: { message },
          button: translate('Error.basic.buttonLabel'),
        });
        throw failure;
      }),
    );
  }

  /**
   * Saves an order by copying it into a temporary basket, because the platform can only save
   * baskets.
   */
  private async saveOrder(order: Order, name: string): Promise<FavoriteOrders> {
    const basket = await this.currentUser.request((user) =>
      withRetry(() => this.oloOrderingService.createBasketFromOrder(order, user, true, true)),
    );
    return this.addFavoriteBasket(basket, name);
  }

  deleteFavoriteOrder(favorite: FavoriteOrder): Promise<FavoriteOrders> {
    return listAfterChange(
      this.currentUser.request((user) =>
        this.oloOrderingService.deleteFavoriteOrder(user, favorite),
      ),
      () => this.getFavoriteOrders(true),
      (list) => !hasEntry(list, favorite),
    );
  }

  getSavedProducts(force = false): Promise<SavedProducts> {
    return this.currentUser.fetchToStore(
      (user) => this.oloOrderingService.getSavedProducts(user, force),
      (response) => savedProducts(response.savedproducts),
    );
  }

  addSavedProduct(product: SavedProductItem): Promise<SavedProducts> {
    const { savedProducts: before } = this.store.getValue().appState;
    return listAfterChange(
      this.currentUser.request((user) => this.oloOrderingService.addSavedProduct(user, product)),
      () => this.getSavedProducts(true),
      (list) => hasNewEntry(list, product.name, before),
    );
  }

  deleteSavedProduct(saved: SavedProduct): Promise<SavedProducts> {
    return listAfterChange(
      this.currentUser.request((user) => this.oloOrderingService.deleteSavedProduct(user, saved)),
      () => this.getSavedProducts(true),
      (list) => !hasEntry(list, saved),
    );
  }
}

interface Saved {
  id: number;
  name: string;
}

function hasEntry({ payload = [] }: { payload?: Saved[] }, { id }: Pick<Saved, 'id'>): boolean {
  return payload.some((one) => one.id === id);
}

/** Returns whether the list has a new entry with this name. Older ones may have the same name. */
function hasNewEntry({ payload = [] }: { payload?: Saved[] }, name: string, before: Saved[] = []) {
  return payload.some((one) => one.name === name && !hasEntry({ payload: before }, one));
}
