/*
 * Moves the basket to another restaurant on the server, then puts the result in the store and
 * reports a started order. transferBasket shares and queues the work, and move does it in a fixed
 * order: transfer, optional handoff change, removal of unneeded companions. The store gets the
 * basket once, after the last step or after the failure of a step that follows the transfer.
 */
import { inject, Injectable } from '@angular/core';
import { Basket } from '../../core/basket/basket';
import { BasketOrigin } from '../../core/basket/basket-origin';
import { HandoffMode } from '../../core/basket/handoff-mode';
import { Restaurant } from '../../core/restaurant/restaurant';
import { basketTransfer } from '../../core/state/app-state/app-state.actions';
import { StartOrderEvent } from '../../core/state/event-state/event-payloads';
import { EventStateActions } from '../../core/state/event-state/event-state.actions';
import { StoreHandle } from '../../core/state/root-state';
import { OloOrderingService } from '../ordering/olo-ordering.service';
import { Address, BasketSettingsActions } from './basket-settings-actions';
import { CurrentBasket } from './current-basket';
import { FailureActions } from './failure-actions';
import { LocationActions } from './location-actions';
import { InFlightCalls } from './in-flight-calls';
import { removeUnneededCompanions } from './unwanted-lines';

type BasketTransfer = ReturnType<typeof basketTransfer>;

/** Moves the basket to another restaurant, which may not have all of its products. */
@Injectable({ providedIn: 'root' })
export class BasketTransferActions {
  private readonly store = inject(StoreHandle);
  private readonly oloOrderingService = inject(OloOrderingService);
  private readonly eventStateActions = inject(EventStateActions);
  private readonly currentBasket = inject(CurrentBasket);
  private readonly locations = inject(LocationActions);
  private readonly settings = inject(BasketSettingsActions);
  private readonly failures = inject(FailureActions);
  private readonly inFlightCalls = new InFlightCalls();

  transferBasket(
    location: Restaurant,
    mode?: HandoffMode | null,
    address?: Address | null,
  ): Promise<BasketTransfer> {
    // The order event is sent inside the shared function, so it belongs to the run and not to each
    // caller. It is skipped if any step of the move fails, even when the basket has reached the
    // new restaurant.
    return this.inFlightCalls.share([location.id, mode, address], async () => {
      const transfer = await this.failures.recordIfFails(
        this.currentBasket.enqueue(() => this.move(location, mode, address)),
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
    // Obtained before the first await but called only once the transfer is confirmed, so a
    // rejected transfer never selects the new restaurant.
    const select = this.locations.deferSelection();
    this.locations.prefetch(location.id);
    const basket = await this.currentBasket.takeOverBasket();
    // The last argument recognizes a basket that has moved, so a transfer can succeed even when
    // its response is lost.
    const moved = await this.currentBasket.sendAndVerify(
      basket,
      (basket) => this.oloOrderingService.transfer(basket, location),
      ({ vendorid }) => vendorid === location.id,
    );
    select(moved, location);
    // Worked out from the basket as it moved, because lines that are removed later as unneeded
    // companions were not left behind.
    const itemsnottransferred = itemsLeftBehind(basket, moved);
    // Object.assign changes the basket itself, so it remains a Basket with its methods, which a
    // spread would lose.
    const store = (basket: Basket) =>
      this.store.dispatch(basketTransfer(Object.assign(basket, { itemsnottransferred })));
    try {
      const inMode = mode
        ? await this.currentBasket.sendAndVerify(
            moved,
            (basket) => this.settings.withMode(basket, mode, address),
            ({ deliverymode }) => deliverymode === mode,
          )
        : moved;
      return store(await removeUnneededCompanions(inMode, this.oloOrderingService));
    } catch (failure) {
      // The server has moved the basket, even if a later step failed.
      store(moved);
      throw failure;
    }
  }
}

/**
 * Returns the names of the products that didn't move. The response has their names or records, either
 * in a list or under the keys "0", "1" and so on.
 */
function itemsLeftBehind({ products }: Basket, moved: Basket): string[] {
  const { itemsnottransferred: listed } = moved;
  // For example, a response with the key "0" and the record { name: 'Bacon' } gives 'Bacon', while
  // keys such as "id" don't match the pattern.
  const items: (string | { name: string })[] = listed.length
    ? listed
    : Object.entries(moved).flatMap(([key, item]) => (/^\d+$/.test(key) ? [item] : []));
  const named = items.map((item) => (typeof item === 'string' ? item : item.name));
  if (named.length || moved.products.length >= products.length) return named;
  // The response was lost and the basket was read instead, so compare what is in it.
  const arrived = moved.products.map(({ name }) => name);
  // With Bacon, Trout and Utensils before and only Bacon and Utensils after, this returns Trout.
  return products.map(({ name }) => name).filter((name) => !arrived.includes(name));
}
