/*
 * Shows a checkbox for the restaurant's utensils product and keeps it in step with the bag. The
 * offer comes from the restaurant's menu, and its tick from whether the basket holds a line with
 * that product's id. Toggling adds or deletes that line through the basket actions. The tick
 * changes at once, ahead of the platform's answer, and goes back if the call fails.
 */
import { Component, computed, inject, input, linkedSignal } from '@angular/core';
import { BasketActions } from '../../api/store-actions/basket-actions';
import type { Basket } from '../../core/basket/basket';
import { BasketProduct } from '../../core/basket/basket-product';
import { SvgIconComponent } from '../../shared/icon/svg-icon.component';
import { OverlayService } from '../../shared/overlays/overlay.service';
import { TranslatePipe } from '../../shared/texts/translate.pipe';
import { BagChanges } from '../bag-changes';

/** Lets the guest ask for utensils, which aren't included by default. */
@Component({
  selector: 'app-utensils',
  template: `
    @if (utensils()) {
      <label class="checkbox-wrapper">
        <input
          type="checkbox"
          [checked]="wanted()"
          [disabled]="changes.underWay()"
          (change)="toggle()"
        />
        <span class="checkbox-wrapper__check"><svg type="16-checkmark"></svg></span>
        <span>
          <strong>{{ 'Order.need_utensils' | translate }}</strong>
          <small class="p2">{{ 'Order.add_utensils_disclaimer' | translate }}</small>
        </span>
      </label>
    }
  `,
  styles: `
    :host:empty {
      display: none;
    }
    small {
      display: block;
    }
  `,
  imports: [SvgIconComponent, TranslatePipe],
})
export class UtensilsComponent {
  private readonly basketActions = inject(BasketActions);
  private readonly overlays = inject(OverlayService);
  protected readonly changes = inject(BagChanges);

  readonly basket = input.required<Basket>();

  /**
   * Undefined while the basket has no restaurant or menu, or when the category is empty; the
   * template then renders no checkbox.
   */
  protected readonly utensils = computed(
    () =>
      this.basket().restaurant?.menu?.getProductsInMetaCategory('category-type', 'single-use')[0],
  );
  private readonly line = computed(() =>
    this.basket().products.find(({ productId }) => productId === this.utensils()?.id),
  );
  /**
   * Follows the basket, but can be set by hand until `line` next changes.
   */
  protected readonly wanted = linkedSignal(() => !!this.line());

  /**
   * `utensils()!` holds because the checkbox exists in the template just when there is a product.
   */
  protected async toggle(): Promise<void> {
    const { id } = this.utensils()!;
    const line = this.line();
    this.wanted.set(!line);
    try {
      await this.changes.during(
        line
          ? this.basketActions.deleteFromBasket(line)
          : this.basketActions.addToBasket([new BasketProduct({ id, productid: id, quantity: 1 })]),
      );
    } catch (failure) {
      // A failed call leaves `line` as it was, so the linked signal wouldn't reset by itself.
      this.wanted.set(!!this.line());
      await this.overlays.alertFailure(failure);
    }
  }
}
