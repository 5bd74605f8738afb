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
import { isRejection, readFailure } from '../failure';
import { CuvelLocationService } from '../locations/cuvel-location.service';
import { OloOrderingService } from '../ordering/olo-ordering.service';
import { AlertActions } from './alert-actions';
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

  async addFavoriteLocation(restaurant: Restaurant): Promise<FavoriteLocations> {
    const saved = await this.currentUser.fetchToStore(
      (user) => this.oloOrderingService.addFavoriteLocation(user, restaurant),
      () => userFavoriteLocations(this.favoriteLocationsWithout(restaurant)?.concat(restaurant)),
    );
    // Without the list, the restaurant's heart would stay empty.
    return saved.payload ? saved : this.getUserFavoriteLocations(true).catch(() => saved);
  }

  deleteFavoriteLocation(restaurant: Restaurant): Promise<FavoriteLocations> {
    return this.currentUser.deleteFromStore(
      (user) => this.oloOrderingService.deleteFavoriteLocation(user, restaurant),
      () => userFavoriteLocations(this.favoriteLocationsWithout(restaurant)),
    );
  }

  /** Returns undefined if the list hasn't been loaded. */
  private favoriteLocationsWithout({ id }: Restaurant): Restaurant[] | undefined {
    return this.store.getValue().appState.favoriteLocations?.filter((one) => one.id !== id);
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
    return this.inFlightCalls.share(['basket', basket.id, name], () =>
      this.saveBasket(basket, name),
    );
  }

  /** Saves a basket. If the response is lost, looks for it, so that a retry doesn't save it twice. */
  private async saveBasket(basket: Basket, name: string): Promise<FavoriteOrders> {
    const { favoriteOrders: before = [] } = this.store.getValue().appState;
    try {
      const saved = await this.currentUser.fetchToStore(
        (user) => this.oloOrderingService.addFavoriteOrder(user, basket, name),
        favoriteOrders,
      );
      // The response lacks the restaurants, and with them the pictures of the food.
      return await this.getFavoriteOrders(true).catch(() => saved);
    } catch (failure) {
      if (isRejection(failure)) throw failure;
      const list = await this.getFavoriteOrders(true).catch(() => undefined);
      const isSaved = list?.payload?.some(
        (one) => one.name === name && !before.some(({ id }) => id === one.id),
      );
      if (!list || !isSaved) throw failure;
      return list;
    }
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
      this.oloOrderingService.createBasketFromOrder(order, user, true, true),
    );
    return this.addFavoriteBasket(basket, name);
  }

  deleteFavoriteOrder(favorite: FavoriteOrder): Promise<FavoriteOrders> {
    return this.currentUser.deleteFromStore(
      (user) => this.oloOrderingService.deleteFavoriteOrder(user, favorite),
      () => {
        const { favoriteOrders: orders } = this.store.getValue().appState;
        return favoriteOrders(orders?.filter(({ id }) => id !== favorite.id));
      },
    );
  }

  getSavedProducts(force = false): Promise<SavedProducts> {
    return this.currentUser.fetchToStore(
      (user) => this.oloOrderingService.getSavedProducts(user, force),
      (response) => savedProducts(response.savedproducts),
    );
  }

  async addSavedProduct(product: SavedProductItem): Promise<SavedProducts> {
    await this.currentUser.request((user) =>
      this.oloOrderingService.addSavedProduct(user, product),
    );
    // Only the list contains the id of the new product.
    return this.getSavedProducts(true).catch(() =>
      savedProducts(this.store.getValue().appState.savedProducts),
    );
  }

  deleteSavedProduct(saved: SavedProduct): Promise<SavedProducts> {
    return this.currentUser.deleteFromStore(
      (user) => this.oloOrderingService.deleteSavedProduct(user, saved),
      () => {
        const { savedProducts: products } = this.store.getValue().appState;
        return savedProducts(products?.filter(({ id }) => id !== saved.id));
      },
    );
  }
}
