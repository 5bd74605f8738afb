import { inject, Injectable } from '@angular/core';
import { Basket, BasketCustomField } from '../../core/basket/basket';
import { BasketOrigin } from '../../core/basket/basket-origin';
import { BasketChoice, BasketProduct } from '../../core/basket/basket-product';
import { HandoffMode } from '../../core/basket/handoff-mode';
import { TimeWanted } from '../../core/basket/time-wanted';
import { DeliveryAddress, UserDeliveryAddress } from '../../core/order/delivery-address';
import { FavoriteOrder } from '../../core/order/favorite-order';
import { Order } from '../../core/order/order';
import { Restaurant } from '../../core/restaurant/restaurant';
import {
  basketTransfer,
  setBasket,
  setRefreshed,
} from '../../core/state/app-state/app-state.actions';
import { EventStateActions } from '../../core/state/event-state/event-state.actions';
import { StartOrderEvent } from '../../core/state/event-state/event-payloads';
import { StoreHandle } from '../../core/state/root-state';
import { Dayjs } from '../../core/time/dayjs';
import { User } from '../../core/user/user';
import { readFailure } from '../failure';
import { OloOrderingService } from '../ordering/olo-ordering.service';
import { BasketSettingsActions } from './basket-settings-actions';
import { acceptedOf, BasketUpdate, CurrentBasket } from './current-basket';
import { FailureActions } from './failure-actions';
import { LocationActions } from './location-actions';
import { SharedRuns } from './shared-runs';

type Address = DeliveryAddress | UserDeliveryAddress;
type BasketTransfer = ReturnType<typeof basketTransfer>;

/** Gives the guest a basket: a new one, that of an earlier order, or the old one elsewhere. */
@Injectable({ providedIn: 'root' })
export class OrderStartActions {
  private readonly store = inject(StoreHandle);
  private readonly oloOrderingService = inject(OloOrderingService);
  private readonly eventStateActions = inject(EventStateActions);
  private readonly currentBasket = inject(CurrentBasket);
  private readonly locations = inject(LocationActions);
  private readonly settings = inject(BasketSettingsActions);
  private readonly failures = inject(FailureActions);
  private readonly runs = new SharedRuns();

  /** Selects the restaurant and starts an empty basket there. */
  createBasket(
    location: Restaurant | number | string,
    timeWanted?: TimeWanted | Dayjs | null,
    mode?: HandoffMode | null,
    address?: Address | null,
  ): Promise<void> {
    const key = typeof location === 'object' ? location.id : location;
    return this.runs.share([key, timeWanted, mode, address], async () => {
      const basket = await this.failures.recorded(
        this.currentBasket.inTurn(() => this.startAt(location)),
      );
      if (timeWanted) await this.settings.setTimeWanted(timeWanted);
      if (mode && !address) await this.settings.setDeliveryMode(mode);
      if (mode === 'delivery' && address) await this.settings.makeDelivery(address);
      if (mode === 'dispatch' && address) await this.settings.makeDispatch(address);
      this.report(basket, BasketOrigin.NEW);
    });
  }

  private async startAt(location: Restaurant | number | string): Promise<Basket> {
    const restaurant = await this.locations.find(location);
    this.locations.readAhead(restaurant.id);
    const [basket] = await Promise.all([
      this.oloOrderingService.createBasket(restaurant, this.user),
      this.locations.loadMenu(restaurant),
    ]);
    this.locations.select(restaurant);
    this.store.dispatch(setBasket(basket));
    return basket;
  }

  /** Moves the basket to this restaurant, where that can be done, or starts a new one there. */
  async bringBasketTo(restaurant: Restaurant): Promise<void> {
    const basket = this.currentBasket.get();
    if (basket?.vendorid === restaurant.id) return;
    if (basket && restaurant.supportsbaskettransfers) {
      const moved = await this.transferBasket(restaurant).catch(() => undefined);
      if (moved) return;
    }
    const created = this.createBasket(restaurant);
    // The first thing that the guest adds tries again.
    await (basket ? created : created.catch(() => undefined));
  }

  /** The new basket has what an earlier order or a favourite had. */
  async createBasketFromOrder(
    order: Order | FavoriteOrder,
    ignoreUnavailable = false,
  ): Promise<BasketUpdate> {
    const update = await this.failures.recorded(
      this.currentBasket.inTurn(() => this.repeat(order, ignoreUnavailable)),
    );
    const { basket, selectedLocation } = this.store.getValue().appState;
    if (order instanceof Order && order.isCurbside() && selectedLocation?.supportscurbside) {
      await this.settings.makeCurbside();
    }
    this.store.dispatch(setRefreshed(true));
    this.report(basket, order instanceof Order ? BasketOrigin.REORDER : BasketOrigin.FAVORITE);
    return update;
  }

  private async repeat(
    order: Order | FavoriteOrder,
    ignoreUnavailable: boolean,
  ): Promise<BasketUpdate> {
    this.locations.readAhead(order.vendorid);
    const basket = await this.withoutHiddenLines(
      await this.oloOrderingService.createBasketFromOrder(order, this.user, ignoreUnavailable),
    );
    const restaurant = await this.locations.find(basket.vendorid);
    await this.locations.loadMenu(restaurant);
    this.locations.select(restaurant);
    return this.store.dispatch(setBasket(basket));
  }

  /** Takes the basket along to another restaurant, which may not have everything that is in it. */
  async transferBasket(
    location: Restaurant,
    mode?: HandoffMode | null,
    address?: Address | null,
  ): Promise<BasketTransfer> {
    const basket = this.currentBasket.get();
    if (Basket.isPickupMode(mode) && basket?.isDelivery() && basket.restaurant?.canpickup) {
      await this.settings.makePickup();
    }
    const transfer = await this.failures.recorded(
      this.currentBasket.inTurn(() => this.move(location, mode, address)),
    );
    this.report(transfer.payload, BasketOrigin.TRANSFER);
    return transfer;
  }

  private async move(
    location: Restaurant,
    mode?: HandoffMode | null,
    address?: Address | null,
  ): Promise<BasketTransfer> {
    this.locations.readAhead(location.id);
    const [moved] = await Promise.all([
      this.withoutBlockingLines(this.currentBasket.getOrFail(), (basket) =>
        this.oloOrderingService.transfer(basket, location),
      ),
      this.locations.loadMenu(location),
    ]);
    const itemsnottransferred = itemsLeftBehind(moved);
    const arrive = (basket: Basket) => {
      this.locations.select(location);
      return this.store.dispatch(basketTransfer(Object.assign(basket, { itemsnottransferred })));
    };
    try {
      const inMode = await this.withoutBlockingLines(moved, async (basket) =>
        mode ? this.settings.withMode(basket, mode, address) : basket,
      );
      return arrive(await this.withoutHiddenLines(inMode));
    } catch (failure) {
      // The server has moved it all the same.
      arrive(moved);
      throw failure;
    }
  }

  /** Without its lines a basket goes where they would not be served. */
  private async withoutBlockingLines(
    basket: Basket,
    step: (basket: Basket) => Promise<Basket>,
  ): Promise<Basket> {
    try {
      return await step(basket);
    } catch (failure) {
      const { message } = readFailure(failure);
      if (!/Please make a selection|currently unavailable/.test(message)) throw failure;
      for (const line of basket.products) {
        await this.oloOrderingService.deleteFromBasket(basket, line);
      }
      return step(basket);
    }
  }

  /**
   * Puts the lines into a basket of whoever is signed in now. Until they are in it, the old basket
   * stays; what else it had comes along where the server still takes it.
   */
  async initializeBasket(): Promise<void> {
    if (!this.currentBasket.get()) return;
    try {
      const { payload } = await this.currentBasket.change((basket) => this.rebuild(basket));
      this.report(payload, BasketOrigin.NEW);
    } catch (failure) {
      this.failures.handleActionError(failure);
    }
  }

  private async rebuild(stored: Basket): Promise<Basket> {
    const ordering = this.oloOrderingService;
    // A basket that was restored has no lines until it is read again.
    const old = stored.products.length ? stored : await ordering.getBasket(stored, true);
    let basket = await ordering.createBasket(old.vendorid, this.user);
    const attempt = async (step: Promise<Basket>) => {
      basket = await step.catch(() => basket);
    };

    await attempt(this.settings.withMode(basket, modeToRepeat(old), old.deliveryaddress));
    if (old.inManualFireMode()) {
      await attempt(this.settings.withTime(basket, old.getTimeWanted(), true));
    } else if (old.timewanted) {
      await attempt(this.settings.withTime(basket, old.timewanted));
    }
    if (old.products.length) {
      basket = acceptedOf(await ordering.addToBasket(basket, old.products.map(lineToRepeat)));
    }
    if (old.coupon) await attempt(ordering.applyCoupon(basket, old.coupon.couponcode));
    for (const field of old.isCurbside() ? curbsideFields(old, basket) : []) {
      await attempt(ordering.updateCustomField(field, basket.id));
    }
    return basket;
  }

  /** Guests don't see what is in hidden categories, so nothing of it may come along unasked. */
  private async withoutHiddenLines(basket: Basket): Promise<Basket> {
    let rest = basket;
    for (const line of basket.products) {
      if (!line.categoryProduct?.category?.hiddenCategory()) continue;
      rest = await this.oloOrderingService.deleteFromBasket(basket, line);
    }
    return rest;
  }

  private get user(): User | undefined {
    return this.store.getValue().appState.authentication;
  }

  private report(order: Basket | undefined, origin: BasketOrigin): void {
    this.eventStateActions.startOrder(new StartOrderEvent({ order, origin }));
  }
}

/** The transfer's answer names them by their position, as "0", "1" and so on. */
function itemsLeftBehind(basket: Basket): string[] {
  if (basket.itemsnottransferred.length) return basket.itemsnottransferred;
  return Object.entries(basket)
    .filter(([key]) => /^\d+$/.test(key))
    .map(([, name]) => String(name));
}

/** The handoff mode of a basket, or the next best that its restaurant has. */
function modeToRepeat({ deliveryaddress, deliverymode, restaurant }: Basket): HandoffMode {
  if (!restaurant) return deliverymode;
  if (deliveryaddress) return restaurant.getDeliveryMode();
  const { canpickup, supportscurbside, supportsdrivethru } = restaurant;
  const elsewhere = deliverymode === 'pickup' && !canpickup;
  if (supportscurbside && (deliverymode === 'curbside' || elsewhere)) return 'curbside';
  if (supportsdrivethru && (deliverymode === 'drivethru' || elsewhere)) return 'drivethru';
  return 'pickup';
}

function lineToRepeat({
  productId,
  quantity,
  recipient,
  specialinstructions,
  choices,
}: BasketProduct): BasketProduct {
  return new BasketProduct({
    productid: productId,
    quantity,
    recipient,
    specialinstructions,
    choices: choices.map(({ choiceid, quantity }) => new BasketChoice({ choiceid, quantity })),
  });
}

/** The new basket's fields for the guest's car, filled in as in the old one. */
function curbsideFields(old: Basket, basket: Basket): BasketCustomField[] {
  return (old.customfields ?? [])
    .filter(({ scope, value }) => scope?.includes('curbside') && value)
    .flatMap(({ label, value }) => {
      const field = basket.customfields?.find((field) => field.label === label);
      return field ? [{ ...field, value }] : [];
    });
}
