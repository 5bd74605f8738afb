import { inject, Injectable, signal } from '@angular/core';
import { Router } from '@angular/router';
import { BasketActions } from '../../api/store-actions/basket-actions';
import { LocationActions } from '../../api/store-actions/location-actions';
import { oneByOne } from '../../api/store-actions/one-by-one';
import { AddToBagContext } from '../../core/basket/add-to-bag-context';
import type { Basket } from '../../core/basket/basket';
import { BasketProduct } from '../../core/basket/basket-product';
import { findProduct } from '../../core/basket/basket-search';
import type { CategoryProduct } from '../../core/menu/category-product';
import type { Restaurant } from '../../core/restaurant/restaurant';
import { SignalsService } from '../../core/signals/signals.service';
import {
  AddedToBasketEvent,
  ProductClickedEvent,
} from '../../core/state/event-state/event-payloads';
import { EventStateActions } from '../../core/state/event-state/event-state.actions';
import { StoreHandle } from '../../core/state/root-state';
import { DearerDish } from '../../shared/order/dearer-dish';
import { OverlayService } from '../../shared/overlays/overlay.service';
import { menuPage } from '../../shared/shell/menu-page';
import { BagChanges } from '../bag-changes';
import { Participant } from '../participant.service';

/** Brings the suggestions that a guest taps into the bag, one after the other. */
@Injectable({ providedIn: 'root' })
export class SuggestedDishes {
  private readonly store = inject(StoreHandle);
  private readonly router = inject(Router);
  private readonly basketActions = inject(BasketActions);
  private readonly locationActions = inject(LocationActions);
  private readonly eventStateActions = inject(EventStateActions);
  private readonly overlays = inject(OverlayService);
  private readonly changes = inject(BagChanges);
  private readonly participant = inject(Participant);
  private readonly signals = inject(SignalsService);
  private readonly dearerDish = inject(DearerDish);

  /** By the id of the dish: whether it got into the bag. */
  private readonly adding = signal<ReadonlyMap<number, Promise<boolean>>>(new Map());
  private readonly takeTurn = oneByOne();

  isAdding({ id }: CategoryProduct): boolean {
    return this.adding().has(id);
  }

  /** What has options opens on its page. */
  add(product: CategoryProduct, bag: Basket): void {
    if (this.isAdding(product)) return;
    const added = this.addOrTell(product, bag);
    this.adding.update((others) => new Map(others).set(product.id, added));
  }

  /** Answers false where the guest has something to read or to choose first. */
  async settled(): Promise<boolean> {
    return (await Promise.all(this.adding().values())).every(Boolean);
  }

  private async addOrTell(product: CategoryProduct, bag: Basket): Promise<boolean> {
    try {
      return await this.changes.during(this.addOrOpen(product, bag));
    } catch (failure) {
      // Not waited for: the next one is on its way.
      void this.overlays.alertFailure(failure, 'Error.title');
      return false;
    } finally {
      this.adding.update((all) => new Map([...all].filter(([id]) => id !== product.id)));
    }
  }

  private async addOrOpen(product: CategoryProduct, { id, restaurant }: Basket): Promise<boolean> {
    if (!restaurant) return false;
    const { url } = this.router;
    const options = await this.locationActions.getModifiers(restaurant, product, false);
    if (options.length) {
      // Who has gone on meanwhile is not called back.
      if (this.router.url === url && !this.overlays.isOpen())
        await this.openPage(product, restaurant);
      return false;
    }
    if (!(await this.participant.ensureNamed())) return false;
    return this.takeTurn(async () => {
      // The one before may have learned that the bag is over: this one belongs into no other.
      if (this.store.getValue().appState.basket?.id !== id) return false;
      await this.addOne(product);
      return true;
    });
  }

  private async openPage(product: CategoryProduct, { slug }: Restaurant): Promise<void> {
    this.noteSource(product);
    const page = menuPage(slug, product.category?.slug, product.slug);
    await this.router.navigate(page, { queryParams: { isupsell: true } });
  }

  private async addOne(product: CategoryProduct): Promise<void> {
    const { id, name, cost } = product;
    const line = new BasketProduct({
      id,
      productid: id,
      quantity: 1,
      isupsell: true,
      recipient: this.participant.name,
    });
    const { payload: basket } = await this.basketActions.addToBasket([line]);
    this.noteSource(product);
    this.eventStateActions.addedToBasket([
      new AddedToBasketEvent({
        categoryProduct: product,
        basketProduct: new BasketProduct({ ...line, name, costperproduct: cost, totalcost: cost }),
        addMethod: AddToBagContext.CROSS_SELL,
      }),
    ]);
    const added = basket && findProduct(line, basket.products);
    if (added) void this.dearerDish.tell(basket, added, cost);
  }

  private noteSource({ id }: CategoryProduct): void {
    this.eventStateActions.context(ProductClickedEvent.RECOMMENDED);
    this.signals.setProductIdAddedFromCart(id);
  }
}
