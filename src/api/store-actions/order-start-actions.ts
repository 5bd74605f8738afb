import { inject, Injectable } from '@angular/core';
import { Basket } from '../../core/basket/basket';
import { BasketOrigin } from '../../core/basket/basket-origin';
import { HandoffMode } from '../../core/basket/handoff-mode';
import { TimeWanted } from '../../core/basket/time-wanted';
import { FavoriteOrder } from '../../core/order/favorite-order';
import { Order } from '../../core/order/order';
import { Restaurant } from '../../core/restaurant/restaurant';
import { setRefreshed } from '../../core/state/app-state/app-state.actions';
import { StartOrderEvent } from '../../core/state/event-state/event-payloads';
import { EventStateActions } from '../../core/state/event-state/event-state.actions';
import { StoreHandle } from '../../core/state/root-state';
import { Dayjs } from '../../core/time/dayjs';
import { OloOrderingService } from '../ordering/olo-ordering.service';
import { withRetry } from '../with-retry';
import { Address, BasketSettingsActions } from './basket-settings-actions';
import { BasketUpdate, CurrentBasket } from './current-basket';
import { CurrentUser } from './current-user';
import { FailureActions } from './failure-actions';
import { LocationActions } from './location-actions';
import { InFlightCalls } from './in-flight-calls';
import { withCompanions } from './companions';
import { withoutHiddenLines, withoutUnservedLines } from './unwanted-lines';

/** Gives the guest a basket at a restaurant: an empty one, or that of an earlier order. */
@Injectable({ providedIn: 'root' })
export class OrderStartActions {
  private readonly store = inject(StoreHandle);
  private readonly oloOrderingService = inject(OloOrderingService);
  private readonly eventStateActions = inject(EventStateActions);
  private readonly currentBasket = inject(CurrentBasket);
  private readonly currentUser = inject(CurrentUser);
  private readonly locations = inject(LocationActions);
  private readonly settings = inject(BasketSettingsActions);
  private readonly failures = inject(FailureActions);
  private readonly runs = new InFlightCalls();

  /** Selects the restaurant and starts an empty basket there. Until that stands, the old one stays. */
  createBasket(
    location: Restaurant | number | string,
    timeWanted?: TimeWanted | Dayjs | null,
    mode?: HandoffMode | null,
    address?: Address | null,
  ): Promise<void> {
    const key = typeof location === 'object' ? location.id : location;
    return this.runs.share(['create', key, timeWanted, mode, address], async () => {
      const order = await this.failures.recordIfFails(
        this.currentBasket.enqueue(() => this.startAt(location, mode, address)),
      );
      if (timeWanted) await this.settings.setTimeWanted(timeWanted);
      this.eventStateActions.startOrder(new StartOrderEvent({ order, origin: BasketOrigin.NEW }));
    });
  }

  private async startAt(
    location: Restaurant | number | string,
    mode?: HandoffMode | null,
    address?: Address | null,
  ): Promise<Basket> {
    const select = this.locations.selectLater();
    await this.currentBasket.failIfOrdered();
    const restaurant = await this.locations.find(location);
    this.locations.readAhead(restaurant.id);
    const empty = await this.emptyBasketAt(restaurant);
    const basket = mode
      ? await this.currentBasket.answerOrProof(
          empty,
          (basket) => this.settings.withMode(basket, mode, address),
          ({ deliverymode }) => deliverymode === mode,
        )
      : empty;
    select(basket, restaurant);
    this.currentBasket.switchTo(basket);
    return basket;
  }

  /** Fails where a restaurant does not deliver to an address. The guest's basket stays out of it. */
  async tryDelivery(restaurant: Restaurant, address: Address): Promise<void> {
    const basket = await this.emptyBasketAt(restaurant);
    const mode = restaurant.getDeliveryMode();
    await withRetry(() => this.settings.withMode(basket, mode, address));
  }

  /** Where the answer gets lost, another one is made: a basket that nobody knows of costs nothing. */
  private emptyBasketAt(restaurant: Restaurant): Promise<Basket> {
    const create = () => this.oloOrderingService.createBasket(restaurant, this.currentUser.get());
    return withRetry(create);
  }

  /** The new basket holds what an earlier order or a favourite had. */
  createBasketFromOrder(
    source: Order | FavoriteOrder,
    ignoreUnavailable = false,
  ): Promise<BasketUpdate> {
    return this.runs.share(['repeat', source.id, ignoreUnavailable], async () => {
      const basket = await this.createReorderBasket(source, ignoreUnavailable);
      const update = await this.takeRepeated(source, basket);
      const isCurbside = source instanceof Order && source.isCurbside();
      if (isCurbside && basket.restaurant?.supportscurbside) await this.settings.makeCurbside();
      return update;
    });
  }

  /** What an earlier order or a favourite comes to now, in a basket that is not yet the guest's. */
  createReorderBasket(source: Order | FavoriteOrder, ignoreUnavailable = false): Promise<Basket> {
    this.locations.readAhead(source.vendorid);
    const ask = () =>
      this.oloOrderingService.createBasketFromOrder(
        source,
        this.currentUser.get(),
        ignoreUnavailable,
      );
    const build = async () => {
      const all = await withRetry(ask);
      const served = ignoreUnavailable
        ? await withoutUnservedLines(all, this.oloOrderingService)
        : all;
      const dishes = await withoutHiddenLines(served, this.oloOrderingService);
      return withCompanions(dishes, this.oloOrderingService);
    };
    return this.failures.recordIfFails(build());
  }

  /** The repeated order takes the place of what was in the bag. */
  async takeRepeated(source: Order | FavoriteOrder, basket: Basket): Promise<BasketUpdate> {
    const update = await this.currentBasket.enqueue(async () => {
      await this.currentBasket.failIfOrdered();
      this.locations.selectFor(basket);
      this.store.dispatch(setRefreshed(true));
      return this.currentBasket.switchTo(basket);
    });
    const order = this.currentBasket.get();
    const origin = source instanceof Order ? BasketOrigin.REORDER : BasketOrigin.FAVORITE;
    this.eventStateActions.startOrder(new StartOrderEvent({ order, origin }));
    return update;
  }
}
