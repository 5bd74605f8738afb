import { inject, Injectable } from '@angular/core';
import { isRejection } from '../../api/failure';
import { OloOrderingService } from '../../api/ordering/olo-ordering.service';
import { BasketActions } from '../../api/store-actions/basket-actions';
import { missingCompanions } from '../../api/store-actions/companions';
import { LocationActions } from '../../api/store-actions/location-actions';
import { AddToBagContext } from '../../core/basket/add-to-bag-context';
import type { Basket } from '../../core/basket/basket';
import { BasketChoice, BasketProduct } from '../../core/basket/basket-product';
import { findProduct } from '../../core/basket/basket-search';
import type { CategoryProduct } from '../../core/menu/category-product';
import type { OptionGroup } from '../../core/menu/option-group';
import { AddedToBasketEvent } from '../../core/state/event-state/event-payloads';
import { EventStateActions } from '../../core/state/event-state/event-state.actions';
import { StoreHandle } from '../../core/state/root-state';
import { PriceIncreaseNotice } from '../../shared/order/price-increase-notice';
import { OverlayService } from '../../shared/overlays/overlay.service';
import type { GroupNode } from './option-nodes';
import { ProductForm } from './product-form';

/** Makes product forms, and puts what a guest has made of them into the bag. */
@Injectable({ providedIn: 'root' })
export class ProductFormService {
  private readonly store = inject(StoreHandle);
  private readonly oloOrderingService = inject(OloOrderingService);
  private readonly basketActions = inject(BasketActions);
  private readonly locationActions = inject(LocationActions);
  private readonly eventStateActions = inject(EventStateActions);
  private readonly overlays = inject(OverlayService);
  private readonly priceIncreaseNotice = inject(PriceIncreaseNotice);

  /** `line` is the line of the bag that is edited. */
  productForm(
    product: () => CategoryProduct,
    groups: OptionGroup[] = [],
    line?: BasketProduct,
  ): ProductForm {
    return new ProductForm(product, groups, line);
  }

  /** Adds a new line or changes the edited one; fails with what the platform says. */
  async addToBag(
    form: ProductForm,
    addMethod: AddToBagContext = AddToBagContext.PDP,
  ): Promise<void> {
    const edited = form.lineIn(this.store.getValue().appState.basket);
    const line = basketLineOf(form, edited, addMethod);
    const { cost } = form.costAndCalories();
    if (edited) {
      const { payload } = await this.basketActions.updateInBasket([line]);
      const changed = form.lineIn(payload);
      if (payload && changed) await this.priceIncreaseNotice.showIfHigher(payload, changed, cost);
      return;
    }
    const basket = await this.add(form, line);
    const added = basket && findProduct(line, basket.products);
    if (!added) return;
    this.eventStateActions.addedToBasket([
      new AddedToBasketEvent({ categoryProduct: form.product(), basketProduct: added, addMethod }),
    ]);
    await this.addCompanions(form.product(), basket);
    await this.priceIncreaseNotice.showIfHigher(basket, added, cost);
  }

  private async add(form: ProductForm, line: BasketProduct): Promise<Basket | undefined> {
    try {
      return (await this.basketActions.addToBasket([line])).payload;
    } catch (refusal) {
      const defaults = isRejection(refusal) ? await this.defaultChoices(form) : [];
      if (!defaults.length) throw refusal;
      line.choices = defaults;
      return (await this.basketActions.addToBasket([line])).payload;
    }
  }

  /** What a form lacks that was made without the options of its product, where these may decide. */
  private async defaultChoices({ product, groups }: ProductForm): Promise<BasketChoice[]> {
    if (groups.length || !product().canAutoApply()) return [];
    const options = await this.optionsOf(product()).catch(() => []);
    return buildBasketOptions(new ProductForm(product, options).groups);
  }

  /** The product is in the bag by now: a failure here must not look as if it were not. */
  private async addCompanions(product: CategoryProduct, basket: Basket): Promise<void> {
    try {
      const missing = await missingCompanions(product, basket, this.oloOrderingService);
      if (missing.length) await this.basketActions.addToBasket(missing);
    } catch (failure) {
      void this.overlays.alertFailure(failure, 'Error.title');
    }
  }

  /** Read without becoming the options on the screen. */
  private async optionsOf(product: CategoryProduct): Promise<OptionGroup[]> {
    const { selectedLocation } = this.store.getValue().appState;
    return selectedLocation
      ? this.locationActions.getModifiers(selectedLocation, product, false)
      : [];
  }
}

function basketLineOf(
  form: ProductForm,
  line: BasketProduct | undefined,
  addMethod: AddToBagContext,
): BasketProduct {
  const { id } = form.product();
  return new BasketProduct({
    id: line?.id ?? id,
    productid: line?.productId ?? id,
    quantity: form.quantity(),
    recipient: form.recipient(),
    specialinstructions: form.specialInstructions(),
    choices: buildBasketOptions(form.groups),
    ...(addMethod === AddToBagContext.CROSS_SELL && { isupsell: true }),
  });
}

/** Every chosen option, each before those below it. */
function buildBasketOptions(groups: readonly GroupNode[]): BasketChoice[] {
  return groups.flatMap((group) =>
    group
      .chosen()
      .flatMap((option) => [
        new BasketChoice({ choiceid: option.id, quantity: option.quantity() }),
        ...buildBasketOptions(option.groups),
      ]),
  );
}
