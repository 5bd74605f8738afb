import { inject, Injectable } from '@angular/core';
import { BasketActions } from '../../api/store-actions/basket-actions';
import { AddToBagContext } from '../../core/basket/add-to-bag-context';
import { BasketChoice, BasketProduct } from '../../core/basket/basket-product';
import type { CategoryProduct } from '../../core/menu/category-product';
import type { Menu } from '../../core/menu/menu';
import type { OptionGroup } from '../../core/menu/option-group';
import type { GroupNode } from './option-nodes';
import { ProductForm } from './product-form';

/** Makes product forms, and puts what a guest has made of them into the bag. */
@Injectable({ providedIn: 'root' })
export class ProductFormService {
  private readonly basketActions = inject(BasketActions);

  /** `line` is the line of the bag that is edited; `menu` is asked for products that come along. */
  productForm(
    product: CategoryProduct,
    groups: OptionGroup[] = [],
    { line, menu }: { line?: BasketProduct; menu?: Menu } = {},
  ): ProductForm {
    return new ProductForm(product, groups, line, menu);
  }

  /** Adds a new line or changes the edited one; fails with what the platform says. */
  async addToBag(form: ProductForm, addMethod?: AddToBagContext): Promise<void> {
    const line = basketLineOf(form, addMethod);
    if (form.line) await this.basketActions.updateInBasket([line]);
    else await this.basketActions.addToBasket([line]);
  }

  /** Takes the edited line out of the bag. */
  async deleteFromBag({ line }: ProductForm): Promise<void> {
    if (line) await this.basketActions.deleteFromBasket(line);
  }
}

function basketLineOf(form: ProductForm, addMethod?: AddToBagContext): BasketProduct {
  const { product, line } = form;
  return new BasketProduct({
    id: line?.id ?? product.id,
    productid: line?.productId ?? product.id,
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
