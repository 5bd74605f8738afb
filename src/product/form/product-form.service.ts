import { inject, Injectable, linkedSignal, Signal } from '@angular/core';
import { BagChangedError, isRejection } from '../../api/failure';
import { BasketActions } from '../../api/store-actions/basket-actions';
import { LocationActions } from '../../api/store-actions/location-actions';
import { BagChanges } from '../../bag/bag-changes';
import { LineQuantities } from '../../bag/line-quantities';
import { AddToBagContext } from '../../core/basket/add-to-bag-context';
import type { Basket } from '../../core/basket/basket';
import { BasketChoice, BasketProduct } from '../../core/basket/basket-product';
import { findProduct, isSameDish, optionsOf } from '../../core/basket/basket-search';
import type { CategoryProduct } from '../../core/menu/category-product';
import type { OptionGroup } from '../../core/menu/option-group';
import { AddedToBasketEvent } from '../../core/state/event-state/event-payloads';
import { EventStateActions } from '../../core/state/event-state/event-state.actions';
import { StoreHandle } from '../../core/state/root-state';
import { translate } from '../../core/texts/translate';
import { CompanionProducts } from '../../shared/order/companion-products';
import { PriceIncreaseNotice } from '../../shared/order/price-increase-notice';
import { ProductForm } from './product-form';
import type { ProductInput } from './starting-choices';

/** A friend in a group order has changed the line that the guest is editing. */
export class LineChangedError extends BagChangedError {}

/** Creates product forms and adds the configured products to the bag. */
@Injectable({ providedIn: 'root' })
export class ProductFormService {
  private readonly store = inject(StoreHandle);
  private readonly basketActions = inject(BasketActions);
  private readonly locationActions = inject(LocationActions);
  private readonly eventStateActions = inject(EventStateActions);
  private readonly changes = inject(BagChanges);
  private readonly lineQuantities = inject(LineQuantities);
  private readonly companionProducts = inject(CompanionProducts);
  private readonly priceIncreaseNotice = inject(PriceIncreaseNotice);

  /** Creates a form that starts with a draft, the line to edit or the defaults. */
  productForm(
    product: () => CategoryProduct,
    groups: OptionGroup[] = [],
    start?: ProductInput,
  ): ProductForm {
    if (start?.id === undefined) return new ProductForm(product, groups, start);
    const { basket } = this.store.appState;
    const id = trackLineId(start.id, basket);
    const findLine = () => basket()?.products.find((line) => line.id === id());
    const quantity = () => {
      const line = findLine();
      return line && this.lineQuantities.of(line);
    };
    const line = findLine();
    const contentsAtStart = start.contentsAtStart ?? (line && contentsOf(line));
    return new ProductForm(product, groups, start, { id, quantity, contentsAtStart });
  }

  /** Adds a new line or updates the edited one. Rejects with the platform's error. */
  async addToBag(
    form: ProductForm,
    addMethod: AddToBagContext = AddToBagContext.PDP,
  ): Promise<void> {
    // The bag may still be sending an earlier quantity, which must not replace the form's.
    await this.changes.waitUntilDone();
    const edited = await this.findEditedLine(form);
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
    await this.companionProducts.addFor(form.product(), basket);
    await this.priceIncreaseNotice.showIfHigher(basket, added, cost);
  }

  /** Returns the edited line. In a group order, fails if a friend has changed it meanwhile. */
  private async findEditedLine(form: ProductForm): Promise<BasketProduct | undefined> {
    const { appState, localAppState } = this.store.getValue();
    const line = form.lineIn(appState.basket);
    if (!line || !localAppState.groupOrder) return line;
    const quantity = form.quantity();
    const isOwnQuantity = quantity !== form.lineInBag?.quantity();
    const { payload } = await this.basketActions.refreshLines();
    // If a friend has changed the quantity, the refresh has replaced the guest's own.
    if (isOwnQuantity) form.quantity.set(quantity);
    const latest = form.lineIn(payload);
    // If a friend has removed the line, the platform's error says so.
    if (!latest) return line;
    // If an earlier response was lost, the line already has the guest's own changes.
    const expected = [form.lineInBag?.contentsAtStart, contentsOf(basketLineOf(form, latest))];
    if (!expected.includes(contentsOf(latest)))
      throw new LineChangedError(translate('Common.Labels.Product.changed_in_bag'));
    return latest;
  }

  private async add(form: ProductForm, line: BasketProduct): Promise<Basket | undefined> {
    try {
      return (await this.basketActions.addToBasket([line])).payload;
    } catch (error) {
      const defaults = isRejection(error) ? await this.defaultChoices(form) : [];
      if (!defaults.length) throw error;
      line.choices = defaults;
      return (await this.basketActions.addToBasket([line])).payload;
    }
  }

  /** Returns the default options for a form that was created without any. */
  private async defaultChoices({ product, groups }: ProductForm): Promise<BasketChoice[]> {
    if (groups.length || !product().canAutoApply()) return [];
    const options = await this.loadOptions(product()).catch(() => []);
    return buildBasketOptions(new ProductForm(product, options));
  }

  private async loadOptions(product: CategoryProduct): Promise<OptionGroup[]> {
    const { selectedLocation } = this.store.getValue().appState;
    // `false` leaves the options of the open product in the state.
    return selectedLocation
      ? this.locationActions.getModifiers(selectedLocation, product, false)
      : [];
  }
}

/**
 * Returns the current id of a line. If the bag is copied, the same dish has a new id there, and the
 * old one can belong to another line. Undefined if another bag doesn't have the dish.
 */
function trackLineId(
  lineId: number,
  basket: Signal<Basket | undefined>,
): Signal<number | undefined> {
  return linkedSignal<Basket | undefined, number | undefined>({
    source: basket,
    computation: (now, previous) => {
      if (!previous) return lineId;
      const { source: before, value: id } = previous;
      if (now?.id === before?.id) return id;
      const line = before?.products.find((line) => line.id === id);
      const same = now?.products.filter((other) => line && isSameDish(line, other)) ?? [];
      // The bag can hold the dish twice.
      return (same.find(({ quantity }) => quantity === line?.quantity) ?? same[0])?.id;
    },
  });
}

/** Returns the note and the options of a line, to notice whether a friend has changed them. */
function contentsOf(line: BasketProduct): string {
  return [line.specialinstructions, optionsOf(line)].join();
}

function basketLineOf(
  form: ProductForm,
  line: BasketProduct | undefined,
  addMethod?: AddToBagContext,
): BasketProduct {
  const { id } = form.product();
  return new BasketProduct({
    id: line?.id ?? id,
    productid: line?.productId ?? id,
    quantity: form.quantity(),
    recipient: form.recipient().trim(),
    specialinstructions: form.specialInstructions(),
    choices: buildBasketOptions(form),
    ...(addMethod === AddToBagContext.CROSS_SELL && { isupsell: true }),
  });
}

function buildBasketOptions(form: ProductForm): BasketChoice[] {
  return form
    .chosen()
    .map(({ id, quantity }) => new BasketChoice({ choiceid: id, quantity: quantity() }));
}
