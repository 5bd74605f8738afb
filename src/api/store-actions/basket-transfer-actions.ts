import { inject, Injectable } from '@angular/core';
import { Basket } from '../../core/basket/basket';
import { BasketOrigin } from '../../core/basket/basket-origin';
import { HandoffMode } from '../../core/basket/handoff-mode';
import { Restaurant } from '../../core/restaurant/restaurant';
import { basketTransfer } from '../../core/state/app-state/app-state.actions';
import { EventStateActions } from '../../core/state/event-state/event-state.actions';
import { StartOrderEvent } from '../../core/state/event-state/event-payloads';
import { StoreHandle } from '../../core/state/root-state';
import { readFailure } from '../failure';
import { OloOrderingService } from '../ordering/olo-ordering.service';
import { Address, BasketSettingsActions } from './basket-settings-actions';
import { CurrentBasket } from './current-basket';
import { FailureActions } from './failure-actions';
import { withoutHiddenLines } from './hidden-lines';
import { LocationActions } from './location-actions';
import { SharedRuns } from './shared-runs';

type BasketTransfer = ReturnType<typeof basketTransfer>;

/** Takes the basket along to another restaurant, which may not have everything that is in it. */
@Injectable({ providedIn: 'root' })
export class BasketTransferActions {
  private readonly store = inject(StoreHandle);
  private readonly oloOrderingService = inject(OloOrderingService);
  private readonly eventStateActions = inject(EventStateActions);
  private readonly currentBasket = inject(CurrentBasket);
  private readonly locations = inject(LocationActions);
  private readonly settings = inject(BasketSettingsActions);
  private readonly failures = inject(FailureActions);
  private readonly runs = new SharedRuns();

  transferBasket(
    location: Restaurant,
    mode?: HandoffMode | null,
    address?: Address | null,
  ): Promise<BasketTransfer> {
    return this.runs.share([location.id, mode, address], async () => {
      const basket = this.currentBasket.get();
      if (Basket.isPickupMode(mode) && basket?.isDelivery() && basket.restaurant?.canpickup) {
        await this.settings.makePickup();
      }
      const transfer = await this.failures.recorded(
        this.currentBasket.inTurn(() => this.move(location, mode, address)),
      );
      const order = transfer.payload;
      const origin = BasketOrigin.TRANSFER;
      this.eventStateActions.startOrder(new StartOrderEvent({ order, origin }));
      return transfer;
    });
  }

  private async move(
    location: Restaurant,
    mode?: HandoffMode | null,
    address?: Address | null,
  ): Promise<BasketTransfer> {
    this.locations.readAhead(location.id);
    const moved = await this.withoutBlockingLines(this.currentBasket.getOrFail(), (basket) =>
      this.oloOrderingService.transfer(basket, location),
    );
    this.locations.selectFor(moved, location);
    const itemsnottransferred = itemsLeftBehind(moved);
    const store = (basket: Basket) =>
      this.store.dispatch(basketTransfer(Object.assign(basket, { itemsnottransferred })));
    try {
      const inMode = await this.withoutBlockingLines(moved, async (basket) =>
        mode ? this.settings.withMode(basket, mode, address) : basket,
      );
      return store(await withoutHiddenLines(inMode, this.oloOrderingService));
    } catch (failure) {
      // The server has moved it all the same.
      store(moved);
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
}

/** The transfer's answer names them by their position, as "0", "1" and so on. */
function itemsLeftBehind(basket: Basket): string[] {
  if (basket.itemsnottransferred.length) return basket.itemsnottransferred;
  return Object.entries(basket)
    .filter(([key]) => /^\d+$/.test(key))
    .map(([, name]) => String(name));
}
