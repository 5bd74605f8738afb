import { inject, Injectable, signal } from '@angular/core';
import { Router } from '@angular/router';
import { BasketActions } from '../../api/store-actions/basket-actions';
import { LocationActions } from '../../api/store-actions/location-actions';
import { AddToBagContext } from '../../core/basket/add-to-bag-context';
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
import { BusyScreen } from '../../shared/busy/busy-screen';
import { PriceIncreaseNotice } from '../../shared/order/price-increase-notice';
import { OverlayService } from '../../shared/overlays/overlay.service';
import { menuPage } from '../../shared/shell/menu-page';
import { Participant } from '../participant.service';

@Injectable({ providedIn: 'root' })
export class SuggestedProducts {
  private readonly router = inject(Router);
  private readonly basketActions = inject(BasketActions);
  private readonly locationActions = inject(LocationActions);
  private readonly eventStateActions = inject(EventStateActions);
  private readonly overlays = inject(OverlayService);
  private readonly busyScreen = inject(BusyScreen);
  private readonly participant = inject(Participant);
  private readonly signals = inject(SignalsService);
  private readonly priceIncreaseNotice = inject(PriceIncreaseNotice);

  private readonly adding = signal<CategoryProduct | undefined>(undefined);

  isAdding({ id }: CategoryProduct): boolean {
    return this.adding()?.id === id;
  }

  /** Adds a suggestion to the bag, or opens its page if it has options. */
  async add(product: CategoryProduct, restaurant: Restaurant): Promise<void> {
    // Ignore a double tap, which can come before the busy screen shows.
    if (this.adding()) return;
    this.adding.set(product);
    const added = this.addOrOpen(product, restaurant).finally(() => this.adding.set(undefined));
    await added.catch((failure) => this.overlays.alertFailure(failure, 'Error.title'));
  }

  private async addOrOpen(product: CategoryProduct, restaurant: Restaurant): Promise<void> {
    const hasOptions = await this.busyScreen.showDuring(async () => {
      const options = await this.locationActions.getModifiers(restaurant, product, false);
      if (options.length) await this.openPage(product, restaurant);
      return options.length > 0;
    });
    if (hasOptions || !(await this.participant.ensureNamed())) return;
    await this.busyScreen.showDuring(() => this.addOne(product));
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
    if (added) void this.priceIncreaseNotice.showIfHigher(basket, added, cost);
  }

  private noteSource({ id }: CategoryProduct): void {
    this.eventStateActions.context(ProductClickedEvent.RECOMMENDED);
    this.signals.setProductIdAddedFromCart(id);
  }
}
