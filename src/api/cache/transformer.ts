import { HttpRequest } from '@angular/common/http';
import { inject, Injectable, Injector } from '@angular/core';
import type { Basket } from '../../core/basket/basket';
import { readBasket } from '../../core/basket/read-basket';
import { ENVIRONMENT } from '../../core/config/environment';
import { CmsContent } from '../../core/content/cms-content';
import type { CategoryProduct } from '../../core/menu/category-product';
import { Menu } from '../../core/menu/menu';
import { findProductByProperty } from '../../core/menu/menu-search';
import { FavoriteOrder } from '../../core/order/favorite-order';
import { DeliveryStatus, Order } from '../../core/order/order';
import { DataOf } from '../../core/record/base-model';
import { Restaurant, RestaurantData } from '../../core/restaurant/restaurant';
import { StoreHandle } from '../../core/state/root-state';
import { requireList, requireBody } from '../api-client';
import { EmptyBasketResponseError, isRejection } from '../failure';
import { CuvelLocationService } from '../locations/cuvel-location.service';
import { OloOrderingService } from '../ordering/olo-ordering.service';
import { TransformerName } from './cache-headers';

interface RestaurantList {
  restaurants?: RestaurantData[] | null;
  favelocations?: RestaurantData[] | null;
}

interface CityPages {
  data?: { restaurants?: { id: number }[] }[];
}

/** Builds the record of a response, with related records such as the restaurant of an order. */
@Injectable({ providedIn: 'root' })
export class Transformer {
  private readonly environment = inject(ENVIRONMENT);
  private readonly store = inject(StoreHandle);
  private readonly injector = inject(Injector);

  /** Functions that build the records, by the value of `ui-transformer`. */
  private readonly robotsInDisguise: Record<TransformerName, (body: never) => unknown> = {
    menu: (body?: DataOf<Menu>) => {
      requireList(body?.categories);
      return new Menu(body);
    },
    restaurant: (body: RestaurantData | null) => this.restaurant(body),
    restaurantByRef: (body: (RestaurantList & RestaurantData) | null) => this.byReference(body),
    restaurants: (body: RestaurantList | RestaurantData[] | null) => this.restaurants(body),
    locationExtra: (body: CityPages) => this.locationExtra(body),
    basket: (body: DataOf<Basket> | null) => this.basket(body),
    order: (body: DataOf<Order> | null) => this.order(body),
    recent: (body: { orders: DataOf<Order>[] }) => this.recent(body),
    favorite: (body: { faves: DataOf<FavoriteOrder>[] }) => this.favorites(body),
    cmsData: (body: { content?: unknown } | null) =>
      Array.isArray(body?.content) ? new CmsContent(body.content[0]) : body,
  };

  async transform(body: unknown, { headers }: HttpRequest<unknown>): Promise<unknown> {
    const name = headers.get('ui-transformer') as TransformerName | null;
    return name ? this.robotsInDisguise[name](body as never) : body;
  }

  private async restaurant(body: RestaurantData | null): Promise<Restaurant | undefined> {
    if (isEmpty(body)) return undefined;
    const menu = await this.ordering.menu(Number(body.id));
    return new Restaurant({ ...body, menu });
  }

  private byReference(body: (RestaurantList & RestaurantData) | null): Restaurant | undefined {
    const found = body && 'restaurants' in body ? body.restaurants?.[0] : body;
    return isEmpty(found) ? undefined : new Restaurant(found);
  }

  private restaurants(body: RestaurantList | RestaurantData[] | null): Restaurant[] {
    const { hiddenLocationExtRefs } = this.environment;
    const list = Array.isArray(body) ? { restaurants: body } : body;
    const { favelocations, restaurants = favelocations } = list ?? {};
    return requireList(restaurants)
      .filter(({ hideFromSearch, extref }) => {
        return !hideFromSearch && !hiddenLocationExtRefs.includes(String(extref));
      })
      .map((restaurant) => new Restaurant(restaurant));
  }

  private async locationExtra({ data }: CityPages): Promise<object | null> {
    const [page] = data ?? [];
    if (!page?.restaurants?.length) return null;
    const restaurants = page.restaurants.map(({ id }) => this.restaurantWithId(id));
    return { ...page, restaurants: await Promise.all(restaurants) };
  }

  private async basket(response: DataOf<Basket> | null): Promise<Basket> {
    if (!response) throw new EmptyBasketResponseError('The response is empty or incomplete.');
    // An incomplete response must not replace the guest's bag.
    const body = requireBody(response, 'id', 'vendorid');
    const restaurant = await this.restaurantOf(body);
    const { menu } = restaurant;
    const products = (body.products ?? []).map((line) => {
      // Some responses write it `productid`.
      const productId = line.productId ?? line.productid;
      const categoryProduct = menu?.getProductById(Number(productId));
      const chainproductid = line.chainproductid ?? categoryProduct?.chainproductid;
      return { ...line, productId, chainproductid, categoryProduct };
    });
    const cross_sell = suggestionsOn(menu, body.cuvel?.cross_sell);
    const cuvel = body.cuvel && { ...body.cuvel, cross_sell };
    return readBasket({ ...body, restaurant, products, cuvel });
  }

  /**
   * Returns the restaurant of a basket. If it can't be loaded, uses the one in the store, because
   * the server has already made the change and the request must not fail. Without a restaurant, the
   * bag would have no hours, and the restaurant would seem closed.
   */
  private async restaurantOf({ vendorid }: DataOf<Basket>): Promise<Restaurant> {
    const id = Number(vendorid);
    try {
      return requireBody(
        (await this.restaurantWithId(id)) ?? (await this.locations.location(id, false, true)),
      );
    } catch (failure) {
      const { basket, selectedLocation } = this.store.getValue().appState;
      const known = [basket?.restaurant, selectedLocation].find((one) => one?.id === id);
      if (known) return known;
      // The platform has made the change, so a rejected read must not look like a rejected change.
      throw isRejection(failure)
        ? new Error('The restaurant is missing', { cause: failure })
        : failure;
    }
  }

  private async order(response: DataOf<Order> | null): Promise<Order> {
    const body = requireBody(response, 'id');
    return (await this.withRestaurant(body)) ?? this.withKnownRestaurant(body);
  }

  private async recent({ orders }: { orders: DataOf<Order>[] | null }): Promise<Order[]> {
    const complete = await Promise.all(
      requireList(orders).map((order) => this.withRestaurant(order)),
    );
    return complete.filter((order) => !!order);
  }

  /**
   * Returns the order with its restaurant and deliveries, or nothing for a past order whose
   * restaurant no longer exists.
   */
  private async withRestaurant(order: DataOf<Order>): Promise<Order | undefined> {
    const deliveries = this.deliveriesOf(order);
    try {
      const restaurant = await this.restaurantWithId(Number(order.vendorid));
      if (restaurant) return new Order({ ...order, restaurant, ...(await deliveries) });
      return /^(completed|canceled)$/i.test(order.status ?? '')
        ? undefined
        : this.withKnownRestaurant(order);
    } catch {
      return this.withKnownRestaurant(order);
    }
  }

  /**
   * Returns the order with the restaurant in the store, if there is one. An active order must show
   * even if its restaurant can't be loaded.
   */
  private withKnownRestaurant(order: DataOf<Order>): Order {
    return new Order({ ...order, restaurant: this.knownRestaurant(Number(order.vendorid)) });
  }

  /** Loads the delivery status of an order that hasn't been delivered yet. */
  private async deliveriesOf(order: DataOf<Order>): Promise<{ deliveries?: DeliveryStatus[] }> {
    const { id, deliveryaddress, status } = order;
    if (!deliveryaddress || status?.toLowerCase().includes('complete')) return {};
    return this.ordering.deliveryStatus(String(id)).then(
      (deliveries) => ({ deliveries }),
      () => ({}),
    );
  }

  private async favorites({
    faves,
  }: {
    faves: DataOf<FavoriteOrder>[] | null;
  }): Promise<FavoriteOrder[]> {
    return Promise.all(
      requireList(faves).map(async (favorite) => {
        const id = Number(favorite.vendorid);
        const restaurant = await this.restaurantWithId(id).catch(() => this.knownRestaurant(id));
        return new FavoriteOrder({ ...favorite, restaurant });
      }),
    );
  }

  /** Returns a restaurant from the store, if one of the orders there has it or it's selected. */
  private knownRestaurant(id: number): Restaurant | undefined {
    const { recent = [], lastSessionOrder, selectedLocation } = this.store.getValue().appState;
    const places = [...recent, lastSessionOrder?.orderResponse].map((order) => order?.restaurant);
    return [...places, selectedLocation].find((restaurant) => restaurant?.id === id) ?? undefined;
  }

  /**
   * Loads a restaurant and, in parallel, its menu: building the restaurant then joins that request.
   */
  private restaurantWithId(id: number): Promise<Restaurant | undefined> {
    this.ordering.menu(id).catch(() => undefined);
    return this.locations.location(id);
  }

  // These clients can't be injected directly: their requests pass the interceptor that uses this
  // class.
  private get ordering(): OloOrderingService {
    return this.injector.get(OloOrderingService);
  }

  private get locations(): CuvelLocationService {
    return this.injector.get(CuvelLocationService);
  }
}

/** Returns the suggested products that are on the menu. */
function suggestionsOn(
  menu: Menu | null | undefined,
  suggested: DataOf<CategoryProduct>[] | null | undefined,
): CategoryProduct[] | undefined {
  if (!Array.isArray(suggested)) return undefined;
  return suggested
    .map((item) => findProductByProperty('chainproductid', Number(item.chainproductid), menu))
    .filter((product): product is CategoryProduct => !!product?.category);
}

/** Returns whether a restaurant is unknown, for which the platform sends an empty body or list. */
function isEmpty(body: object | null | undefined): body is null | undefined {
  return !body || !Object.keys(body).length;
}
