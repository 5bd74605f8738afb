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
import { CuvelLocationService } from '../locations/cuvel-location.service';
import { OloOrderingService } from '../ordering/olo-ordering.service';
import { TransformerName } from './cache-headers';

interface RestaurantList {
  restaurants?: RestaurantData[];
  favelocations?: RestaurantData[] | null;
}

interface CityPages {
  data?: { restaurants?: { id: number }[] }[];
}

/** Builds the record of an answer, together with the records that belong to it. */
@Injectable({ providedIn: 'root' })
export class Transformer {
  private readonly environment = inject(ENVIRONMENT);
  private readonly store = inject(StoreHandle);
  private readonly injector = inject(Injector);

  /** What makes the record, by the value of `ui-transformer`. */
  private readonly robotsInDisguise: Record<TransformerName, (body: never) => unknown> = {
    menu: (body: DataOf<Menu> | null) => new Menu(requireBody(body, 'categories')),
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
    const found = body?.restaurants ? body.restaurants[0] : body;
    return isEmpty(found) ? undefined : new Restaurant(found);
  }

  private restaurants(body: RestaurantList | RestaurantData[] | null): Restaurant[] {
    const { hiddenLocationExtRefs } = this.environment;
    const list = Array.isArray(body) ? { restaurants: body } : body;
    // An empty list tells a guest to look elsewhere; an empty answer tells nothing.
    return requireList(list?.restaurants ?? list?.favelocations)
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

  private async basket(answer: DataOf<Basket> | null): Promise<Basket> {
    // Half an answer must not take the place of the guest's bag: nobody would know where to get it, or
    // what it costs.
    const body = requireBody(answer, 'id', 'deliverymode', 'subtotal', 'total');
    const restaurant = await this.restaurantOf(body);
    const { menu } = restaurant;
    const products = (body.products ?? []).map((line) => ({
      ...line,
      categoryProduct: menu?.getProductById(Number(line.productId)),
    }));
    const cross_sell = suggestionsOn(menu, body.cuvel?.cross_sell);
    const cuvel = body.cuvel && { ...body.cuvel, cross_sell };
    return readBasket({ ...body, restaurant, products, cuvel });
  }

  /**
   * The server has made the change: it must not look failed because the restaurant can't be read. Without
   * any, the bag would have no hours, and its restaurant would seem to take no orders.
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
      if (!known) throw failure;
      return known;
    }
  }

  private async order(answer: DataOf<Order> | null): Promise<Order> {
    const body = requireBody(answer, 'id');
    return (await this.complete(body)) ?? this.asKnown(body);
  }

  private async recent({ orders }: { orders: DataOf<Order>[] | null }): Promise<Order[]> {
    const complete = await Promise.all(requireList(orders).map((order) => this.complete(order)));
    return complete.filter((order) => !!order);
  }

  /** Nothing for an earlier order whose restaurant is gone for good. */
  private async complete(order: DataOf<Order>): Promise<Order | undefined> {
    const deliveries = this.deliveriesOf(order);
    try {
      const restaurant = await this.restaurantWithId(Number(order.vendorid));
      if (restaurant) return new Order({ ...order, restaurant, ...(await deliveries) });
      return /^(completed|canceled)$/i.test(order.status ?? '') ? undefined : this.asKnown(order);
    } catch {
      return this.asKnown(order);
    }
  }

  /** The kitchen has it, also while its restaurant can't be read. */
  private asKnown(order: DataOf<Order>): Order {
    return new Order({ ...order, restaurant: this.placeKnown(Number(order.vendorid)) });
  }

  /** Where the order is on its way to the guest. */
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
        const restaurant = await this.restaurantWithId(id).catch(() => this.placeKnown(id));
        return new FavoriteOrder({ ...favorite, restaurant });
      }),
    );
  }

  /** Where something was ordered, as far as the device knows it. */
  private placeKnown(id: number): Restaurant | undefined {
    const { recent = [], lastSessionOrder, selectedLocation } = this.store.getValue().appState;
    const places = [...recent, lastSessionOrder?.orderResponse].map((order) => order?.restaurant);
    return [...places, selectedLocation].find((place) => place?.id === id) ?? undefined;
  }

  /** Its menu is asked for at the same time, so that building the restaurant finds it under way. */
  private restaurantWithId(id: number): Promise<Restaurant | undefined> {
    this.ordering.menu(id).catch(() => undefined);
    return this.locations.location(id);
  }

  // The clients send their requests through the chain that this class belongs to.
  private get ordering(): OloOrderingService {
    return this.injector.get(OloOrderingService);
  }

  private get locations(): CuvelLocationService {
    return this.injector.get(CuvelLocationService);
  }
}

/** The suggested products as the menu has them. Some are not to be had there. */
function suggestionsOn(
  menu: Menu | null | undefined,
  suggested: DataOf<CategoryProduct>[] | null | undefined,
): CategoryProduct[] | undefined {
  if (!Array.isArray(suggested)) return undefined;
  return suggested
    .map((item) => findProductByProperty('chainproductid', Number(item.chainproductid), menu))
    .filter((product): product is CategoryProduct => !!product?.category);
}

/** Unknown restaurants come as an empty body or an empty list. */
function isEmpty(body: object | null | undefined): body is null | undefined {
  return !body || !Object.keys(body).length;
}
