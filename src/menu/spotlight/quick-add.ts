/*
 * Puts a product into the bag without a visit to its own page, either by raising the quantity of a
 * matching line or by adding a new one. A call first gets the bag and the guest's name ready,
 * waits for pending bag changes, then looks for the matching line and sends the update. Once the
 * platform has accepted, it reports the event, adds companion products for a new line and passes
 * on the price the guest saw. Lines are read from the store afresh at each lookup, so the order of
 * these steps matters.
 */
import { inject, Injectable } from '@angular/core';
import { BasketActions } from '../../api/store-actions/basket-actions';
import { InFlightCalls } from '../../api/store-actions/in-flight-calls';
import { BagChanges } from '../../bag/bag-changes';
import { Participant } from '../../bag/participant.service';
import { AddToBagContext } from '../../core/basket/add-to-bag-context';
import { BasketProduct } from '../../core/basket/basket-product';
import { findProduct, optionsOf } from '../../core/basket/basket-search';
import { quantityLimits } from '../../core/basket/quantity-limits';
import type { CategoryProduct } from '../../core/menu/category-product';
import type { Option } from '../../core/menu/option-group';
import { AddedToBasketEvent } from '../../core/state/event-state/event-payloads';
import { EventStateActions } from '../../core/state/event-state/event-state.actions';
import { StoreHandle } from '../../core/state/root-state';
import { BusyScreen } from '../../shared/busy/busy-screen';
import { CompanionProducts } from '../../shared/order/companion-products';
import { PriceIncreaseNotice } from '../../shared/order/price-increase-notice';
import { GlobalService } from '../../shared/order/global.service';

/** Adds products to the bag directly from the spotlight. */
@Injectable({ providedIn: 'root' })
export class QuickAdd {
  private readonly store = inject(StoreHandle);
  private readonly basketActions = inject(BasketActions);
  private readonly globalService = inject(GlobalService);
  private readonly busyScreen = inject(BusyScreen);
  private readonly eventStateActions = inject(EventStateActions);
  private readonly changes = inject(BagChanges);
  private readonly participant = inject(Participant);
  private readonly companionProducts = inject(CompanionProducts);
  private readonly priceIncreaseNotice = inject(PriceIncreaseNotice);
  /**
   * Belongs to the one root instance, so calls from separately opened spotlights can be shared
   * too.
   */
  private readonly inFlightCalls = new InFlightCalls();

  /**
   * Adds the product. Returns false if the guest cancels. If the platform rejects it, throws its
   * message and leaves the bag unchanged.
   */
  add(product: CategoryProduct, quantity: number, options: Option[]): Promise<boolean> {
    // Two taps with the same product, quantity and option ids describe the same call and share one
    // promise; a different quantity makes a separate call.
    const call = [product.id, quantity, options.map(({ id }) => id)];
    return this.inFlightCalls.share(call, () => this.addToBag(product, quantity, options));
  }

  private async addToBag(
    product: CategoryProduct,
    quantity: number,
    options: Option[],
  ): Promise<boolean> {
    const { selectedLocation: restaurant } = this.store.getValue().appState;
    if (restaurant && !(await this.globalService.prepareBagAt(restaurant))) return false;
    // Must come before the line is built, because the line takes its recipient from the
    // participant's name.
    if (!(await this.participant.ensureNamed())) return false;
    const line = new BasketProduct({
      id: product.id,
      productid: product.id,
      quantity,
      recipient: this.participant.name,
      choices: options.map(({ id, name }) => ({ choiceid: id, name, quantity: 1 })),
    });
    // The bag may still be sending a new quantity of the same line.
    await this.busyScreen.showDuring(() => this.changes.waitUntilDone());
    // Looked up after the wait, so that the sum starts from the current quantity: a line just
    // changed from 1 to 2 becomes 3, not 2.
    let existing = this.findSameLine(product, line);
    if (existing) {
      // A friend in a group order, or the guest in another tab, may have changed this line.
      await this.busyScreen.showDuring(() => this.basketActions.refreshLines());
      // The refreshed line may no longer match, for instance because it now has special
      // instructions. Then this is undefined and a new line is added.
      existing = this.findSameLine(product, line);
    }
    const { payload: basket } = await this.busyScreen.showDuring(async () => {
      // Update a copy, so that the bag doesn't change before the platform accepts.
      const update = await (existing
        ? this.basketActions.updateInBasket([withMore(existing, quantity)])
        : this.basketActions.addToBasket([line]));
      // Reached after the update has succeeded, so a rejected product is never reported.
      this.trackAdded(product, line, options);
      if (!existing && update.payload) await this.companionProducts.addFor(product, update.payload);
      return update;
    });
    // An increased line keeps its id, while a new one has to be found by its content.
    const added = existing
      ? basket?.products.find(({ id }) => id === existing.id)
      : findProduct(line, basket?.products ?? []);
    if (basket && added)
      await this.priceIncreaseNotice.showIfHigher(basket, added, costWith(product, options));
    return true;
  }

  /**
   * Returns the line whose quantity can be increased instead: same options, same guest, no special
   * instructions.
   */
  private findSameLine(product: CategoryProduct, line: BasketProduct): BasketProduct | undefined {
    const { basket } = this.store.getValue().appState;
    // A missing recipient and an empty one count as equal. The limit applies to the sum: 2 more on
    // a line of 2 needs a maximum of at least 4, or a new line is added.
    return basket?.products.find(
      (other) =>
        other.productId === product.id &&
        !other.specialinstructions &&
        (other.recipient || '') === (line.recipient || '') &&
        other.quantity + line.quantity <= quantityLimits(product, basket, other).most &&
        optionsOf(other) === optionsOf(line),
    );
  }

  private trackAdded(product: CategoryProduct, line: BasketProduct, options: Option[]): void {
    const cost = costWith(product, options);
    this.eventStateActions.addedToBasket([
      new AddedToBasketEvent({
        categoryProduct: product,
        basketProduct: new BasketProduct({ ...line, costperproduct: cost, totalcost: cost }),
        addMethod: AddToBagContext.QUICK_ADD,
      }),
    ]);
  }
}

/** Returns the price of one product with these options. */
export function costWith({ cost }: CategoryProduct, options: Option[]): number {
  // Without options this is the product's own cost. The quantity is not included, so callers
  // multiply it themselves.
  return options.reduce((total, option) => total + option.cost, cost);
}

function withMore(line: BasketProduct, by: number): BasketProduct {
  return new BasketProduct({ ...line, quantity: line.quantity + by });
}
