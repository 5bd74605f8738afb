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
import { Address, BasketSettingsActions } from './basket-settings-actions';
import { BasketUpdate, CurrentBasket } from './current-basket';
import { CurrentUser } from './current-user';
import { FailureActions } from './failure-actions';
import { LocationActions } from './location-actions';
import { InFlightCalls } from './in-flight-calls';
import { addCompanions } from './companions';
import { removeHiddenLines, removeUnservedLines } from './unwanted-lines';

/** Starts an order with an empty basket or with the food of an earlier order. */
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
  private readonly inFlightCalls = new InFlightCalls();

  /** Selects the restaurant and creates an empty basket there. The old basket stays until then. */
  createBasket(
    location: Restaurant | number | string,
    timeWanted?: TimeWanted | Dayjs | null,
    mode?: HandoffMode | null,
    address?: Address | null,
  ): Promise<void> {
    const key = typeof location === 'object' ? location.id : location;
    return this.inFlightCalls.share(['create', key, timeWanted, mode, address], async () => {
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
    const select = this.locations.deferSelection();
    await this.currentBasket.failIfOrdered();
    const restaurant = await this.locations.find(location);
    this.locations.prefetch(restaurant.id);
    const empty = await this.createEmptyBasket(restaurant);
    const basket = mode
      ? await this.currentBasket.sendAndVerify(
          empty,
          (basket) => this.settings.withMode(basket, mode, address),
          ({ deliverymode }) => deliverymode === mode,
        )
      : empty;
    select(basket, restaurant);
    this.currentBasket.switchTo(basket);
    return basket;
  }

  /**
   * Fails if a restaurant doesn't deliver to an address. Checks with a throwaway basket, so the
   * guest's own doesn't change.
   */
  async tryDelivery(restaurant: Restaurant, address: Address): Promise<void> {
    const basket = await this.createEmptyBasket(restaurant);
    await this.settings.withMode(basket, restaurant.getDeliveryMode(), address);
  }

  private createEmptyBasket(restaurant: Restaurant): Promise<Basket> {
    return this.oloOrderingService.createBasket(restaurant, this.currentUser.get());
  }

  /** Replaces the bag with the food of an earlier order or a favorite. */
  createBasketFromOrder(
    source: Order | FavoriteOrder,
    ignoreUnavailable = false,
  ): Promise<BasketUpdate> {
    return this.inFlightCalls.share(['repeat', source.id, ignoreUnavailable], async () => {
      const basket = await this.createReorderBasket(source, ignoreUnavailable);
      const update = await this.switchToReorder(basket);
      const isCurbside = source instanceof Order && source.isCurbside();
      if (isCurbside && basket.restaurant?.supportscurbside) await this.settings.makeCurbside();
      this.reportReorder(source);
      return update;
    });
  }

  /**
   * Creates a basket with the food of an earlier order or a favorite. Doesn't change the guest's
   * bag. `preview` returns the basket with its later time and handoff mode: products that aren't
   * available then are left out.
   */
  createReorderBasket(
    source: Order | FavoriteOrder,
    ignoreUnavailable = false,
    preview?: (basket: Basket) => Basket,
  ): Promise<Basket> {
    this.locations.prefetch(source.vendorid);
    const build = async () => {
      const all = await this.oloOrderingService.createBasketFromOrder(
        source,
        this.currentUser.get(),
        ignoreUnavailable,
      );
      const served = preview
        ? await removeUnservedLines(all, this.oloOrderingService, preview(all))
        : all;
      const visibleLines = await removeHiddenLines(served, this.oloOrderingService);
      return addCompanions(visibleLines, this.oloOrderingService);
    };
    return this.failures.recordIfFails(build());
  }

  /** Replaces the guest's bag with a basket from `createReorderBasket()`. */
  switchToReorder(basket: Basket): Promise<BasketUpdate> {
    return this.currentBasket.enqueue(async () => {
      await this.currentBasket.failIfOrdered();
      this.locations.selectRestaurantOf(basket);
      this.store.dispatch(setRefreshed(true));
      return this.currentBasket.switchTo(basket);
    });
  }

  /** Call this once the handoff mode is set, because the report contains it. */
  reportReorder(source: Order | FavoriteOrder): void {
    const order = this.currentBasket.get();
    const origin = source instanceof Order ? BasketOrigin.REORDER : BasketOrigin.FAVORITE;
    this.eventStateActions.startOrder(new StartOrderEvent({ order, origin }));
  }
}
